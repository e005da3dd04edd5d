import type { Words } from '../../Words';

export const move: Words = {
  move: {
    title: ['Переместить', 'Move'],
    work: {
      wrongMode: [
        'Чтобы переместить элементы, выключите режим восстановления',
        'Please turn restore mode off to move elements',
      ],
      emptySelection: ['Выберите элементы, которые нужно переместить', 'Please select some elements to move'],
    },
    popup: {
      moveToItself: ['Нельзя переместить элемент в самого себя', "An element can't be moved into itself"],
      moveToSamePlace: ['Элемент уже находится здесь', 'The element is already here'],
      changeProject: ['Выберите другой объект', 'Select another project'],
      itemWasDeleted: ['Перемещаемый элемент удалён', 'The element to be moved was deleted'],
    },
  },
};
