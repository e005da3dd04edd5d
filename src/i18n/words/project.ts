import type { Words } from '../Words';

export const project: Words = {
  project: {
    remarks: {
      iAm: ['Я', 'Me'],
    },
  },
};
