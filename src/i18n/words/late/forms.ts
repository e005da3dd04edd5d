import type { Words } from '../../Words';

/** The titles of pages, which stand in the header before the page's own code has loaded. */
export const forms: Words = {
  checkboard: { title: ['Шахматки', 'Checkboard'] },
  checklists: { title: ['Чеклисты', 'Checklists'] },
  formInstance: { title: ['Формы', 'Forms'] },
};
