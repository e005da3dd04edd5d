import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  attachments: {
    errors: {
      noDelete: ['У вас нет прав на удаление этого файла', "You don't have permission to remove this file"],
    },
  },
});
