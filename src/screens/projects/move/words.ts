import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'move.popup': {
    moveToItself: ['Нельзя переместить элемент в самого себя', "An element can't be moved into itself"],
    moveToSamePlace: ['Элемент уже находится здесь', 'The element is already here'],
    changeProject: ['Выберите другой объект', 'Select another project'],
    itemWasDeleted: ['Перемещаемый элемент удалён', 'The element to be moved was deleted'],
  },
  'project.works.open': ['Открыть', 'Open'],
});
