import type { Words } from '../../Words';

export const filter: Words = {
  filter: {
    apply: ['Применить', 'Apply'],
    popupTitle: ['Фильтры', 'Filters'],
    select: ['Выбрать', 'Select'],
  },
};
