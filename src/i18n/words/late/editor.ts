import type { Words } from '../../Words';

export const editor: Words = {
  editor: {
    topMenu: {
      close: ['Закрыть', 'Close'],
    },
    error: {
      createError: ['Не удалось создать элемент', 'Error creating the element'],
      deleteError: ['Не удалось удалить элемент', 'Error deleting the element'],
    },
  },
};
