import type { Words } from '../../Words';

export const taskPage: Words = {
  'project.remarks': {
    t: ['Замечания', 'Issues'],
    types: {
      opened: ['Открытые', 'Open'],
      completed: ['Устранённые', 'Complete'],
      verified: ['Закрытые', 'Verified'],
    },
    addPrompt: ['Новое замечание', 'New issue'],
    important: ['Важное', 'Important'],
    hasComment: ['Есть комментарии', 'There are comments'],
    hasImage: ['Есть изображение', 'There is an image'],
    hasPrecept: ['Сформировано предписание', 'Formed a precept'],
    isSheetTask: ['Отмечено на чертеже', 'Marked in the drawing'],
    'download-precept': ['Распечатать предписание', 'Print Order'],
    'precept-error': ['Не удалось сформировать предписание', 'Could not generate the order'],
    'precept-sent-on-email': ['Предписание отправлено вам на почту', 'The order has been sent to your email'],
    'precept-as-attach': [
      'Предписание формируется. Когда оно будет готово, оно появится во вложениях.',
      'The order is being generated. It will be added as an attachment once ready.',
    ],
    noRemarksForPrecept: ['Нет замечаний для предписания', 'No issues for the order'],
    noRemarksForReport: ['Нет замечаний для отчёта', 'No issues for the report'],
  },
};
