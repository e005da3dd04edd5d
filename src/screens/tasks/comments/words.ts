import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'issueDialog.tab.comments': {
    emptyList: {
      title: ['Комментариев пока нет', 'No comments yet'],
      message: [
        'Спросите исполнителя или расскажите, как идут работы',
        'Ask the contractor a question, or tell how the work is going',
      ],
    },
    input: { placeholder: ['Написать комментарий', 'Write a comment'] },
    send: ['Отправить', 'Send'],
    waiting: ['Ждёт отправки', 'Waiting to be sent'],
  },
  comments: {
    noAccessAdd: ['У вас нет прав на добавление комментариев', "You don't have permission to write comments"],
    noAccessRemove: ['У вас нет прав на удаление комментария', "You don't have permission to remove comment"],
    error: {
      createError: ['Не удалось добавить комментарий', 'The comment could not be added'],
      deleteError: ['Не удалось удалить комментарий', 'The comment could not be deleted'],
    },
  },
});
