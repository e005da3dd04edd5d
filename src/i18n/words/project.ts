import type { Words } from '../Words';

export const project: Words = {
  project: {
    archiveNoun: ['Архив', 'Archive'],
    access: {
      'no-move': ['У вас нет прав на перемещение', "You don't have permission to move"],
    },
    remarks: {
      iAm: ['Я', 'Me'],
    },
  },
};
