import type { Words } from '../Words';

export const erase: Words = {
  erase: {
    title: ['Удалить навсегда', 'Delete forever'],
  },
};
