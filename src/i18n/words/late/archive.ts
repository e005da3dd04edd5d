import type { Words } from '../../Words';

export const archive: Words = {
  archive: {
    archivedBy: ['Удалил(а):', 'Deleted by:'],
    archivedDate: ['Дата удаления:', 'Deleted date:'],
  },
};
