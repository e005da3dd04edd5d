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
    'download-report': ['Скачать отчёт (XLS)', 'Download report (XLS)'],
    'download-precept': ['Распечатать предписание', 'Print Order'],
    'precept-error': ['Не удалось сформировать предписание', 'Could not generate the order'],
    'precept-sent-on-email': ['Предписание отправлено вам на почту', 'The order has been sent to your email'],
    'precept-as-attach': [
      'Предписание формируется. Когда оно будет готово, оно появится в документах.',
      'Creating precept. Precept will be added as an documents once ready.',
    ],
    'act-as-attach': [
      'Акт формируется. Когда он будет готов, он появится в документах.',
      'Creating act. Act will be added as an documents once ready.',
    ],
    generateDocument: ['Сформировать документ', 'Generate document'],
    notSentYet: [
      'Документ может быть неполным: часть ваших записей или файлов ещё не отправлена',
      'The document may be incomplete: some of your entries or files have not been sent yet',
    ],
    noRemarksForDocument: ['Нет замечаний для документа', 'No issues for the document'],
    noRemarksForPrecept: ['Нет замечаний для предписания', 'No issues for the order'],
    noRemarksForReport: ['Нет замечаний для отчёта', 'No issues for the report'],
    'report-error': ['Не удалось сформировать отчёт', 'Could not generate the report'],
    'report-sent-on-email': ['Отчёт отправлен вам на почту', 'The report has been sent to your email'],
    reportLink: [
      'Отчёт готов, <a href="%s">нажмите, чтобы скачать</a>',
      'The report is ready, <a href="%s">click here to download it</a>',
    ],
  },
};
