import type { Words } from '../Words';

export const project: Words = {
  project: {
    archiveNoun: ['Архив', 'Archive'],
    remarks: {
      iAm: ['Я', 'Me'],
    },
  },
};
