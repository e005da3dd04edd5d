import type { Words } from '../../Words';

export const importantFlag: Words = {
  'edit-task.noAccessImportant': ['Нет прав на изменение важности', 'You may not change the importance'],
};
