import type { Words } from '../Words';

export const restore: Words = {
  restore: {
    title: ['Восстановить', 'Restore'],
  },
};
