import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'syncStatus.process': ['Идет синхронизация', 'Synchronization in progress'],
  'syncStatus.done': ['Готово к работе в офлайне', 'Ready to work offline'],
  'syncStatus.fail': ['Синхронизация не завершена', 'Synchronization not complete'],
  'syncStatus.offline': ['Нет подключения к сети', 'No network connection'],
});
