import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'user.unknown': ['Неизвестный пользователь', 'Unknown user'],
});
