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
  },
};
