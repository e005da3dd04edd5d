import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'issueDialog.actions.download': ['Скачать', 'Download'],
  'issueDialog.actions.archive': ['Архивировать', 'Archive'],
  'issueDialog.actions.delete': ['Удалить', 'Delete'],
  'issueDialog.actions.cancel': ['Отменить', 'Cancel'],
  'issueDialog.unknownUser': ['Неизвестный пользователь', 'Unknown user'],
});
