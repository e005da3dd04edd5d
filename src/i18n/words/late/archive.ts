import type { Words } from '../../Words';

export const archive: Words = {
  archive: {
    archivedBy: ['Удалил:', 'Deleted by:'],
    archivedDate: ['Дата удаления:', 'Deleted date:'],
  },
};
