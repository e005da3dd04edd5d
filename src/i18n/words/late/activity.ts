import type { Words } from '../../Words';

/** The lines of a task's history, by their `ActivityAction`. */
export const activity: Words = {
  'activity.action': {
    ADD: ['Добавление', 'Add'],
    REMOVE: ['Удаление', 'Remove'],
    UPDATE: ['Изменение', 'Update'],
    CLEAN: ['Очистка', 'Cleared'],
    CREATE: ['Создание', 'Create'],
    CLONE: ['Копирование', 'Clone'],
    ARCHIVE: ['Удаление', 'Remove'],
    MOVE: ['Перемещение', 'Move'],
  },
};
