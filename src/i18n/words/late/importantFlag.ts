import type { Words } from '../../Words';

/** The flag in a page's header. */
export const importantFlag: Words = {
  'edit-task.noAccessImportant': ['Нет прав на изменение важности', 'You may not change the importance'],
};
