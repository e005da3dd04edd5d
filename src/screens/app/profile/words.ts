import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'secondFactor.key': ['Ключ аутентификации', 'Authentication key'],
  'secondFactor.newKey': ['Получить новый ключ', 'Get a new key'],
  'secondFactor.copyKey': ['Скопировать ключ', 'Copy the key'],
});
