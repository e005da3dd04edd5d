import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'issueDialog.confirm.title': [
    'Вы действительно хотите архивировать замечание?',
    'Are you sure you want to archive the issue?',
  ],
  'project.remarks': {
    hasComment: ['Есть комментарии', 'There are comments'],
    hasImage: ['Есть изображение', 'There is an image'],
    hasPrecept: ['Сформировано предписание', 'Formed a precept'],
    isSheetTask: ['Отмечено на чертеже', 'Marked in the drawing'],
    important: ['Важное', 'Important'],
  },
  'empty.remarks': {
    title: ['Нет %s замечаний', 'There are no issues'],
    opened: ['открытых', 'open'],
    completed: ['устранённых', 'complete'],
    verified: ['закрытых', 'verified'],
  },
});
