import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  feed: {
    attach: ['Приложить файлы', 'Attach files'],
    send: ['Отправить', 'Send'],
  },
});
