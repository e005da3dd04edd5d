import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'attachments.download': ['Скачать', 'Download'],
  'user.unknown': ['Неизвестный пользователь', 'Unknown user'],
});
