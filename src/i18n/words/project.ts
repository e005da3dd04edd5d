import type { Words } from '../Words';

export const project: Words = {
  project: {
    'loading-projects': ['Загрузка проектов...', 'Loading projects...'],
    archiveNoun: ['Архив', 'Archive'],
    archive: ['Архивировать', 'Archive'],
    edit: ['Удалить', 'Delete'],
    'back-edit': ['Вернуться к просмотру', 'Return to viewing mode'],
    remarks: {
      filter: { add: ['Добавить фильтр', 'Add filter'] },
      iAm: ['Я', 'Me'],
      error: {
        archiveError: ['Не удалось архивировать замечание', 'Error on archive issue'],
        eraseError: ['Не удалось удалить замечание', 'Error on erase issue'],
        restoreError: ['Не удалось восстановить замечание', 'Error on restore issue'],
      },
    },
  },
};
