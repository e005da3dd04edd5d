import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  feed: {
    attach: ['Приложить файлы', 'Attach files'],
    send: ['Отправить', 'Send'],
    notSent: [
      'Сообщение не отправлено. Его текст ждёт в ленте.',
      'The message was not sent. Its text waits in the feed.',
    ],
  },
});
