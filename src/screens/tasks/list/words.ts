import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'issueDialog.confirm.title': [
    'Вы действительно хотите архивировать замечание?',
    'Are you sure you want to archive the issue?',
  ],
  filtersAreOn: ['Включены фильтры: часть замечаний может быть скрыта', 'Filters are on: some issues may be hidden'],
  othersStayArchived: [
    'Восстановлены только показанные. Дальше в списке могут быть ещё удалённые замечания',
    'Only the issues shown here are restored. There may be more deleted ones further down the list',
  ],
  unreadableProject: ['Другой проект', 'Another project'],
  'empty.remarks': {
    title: ['Нет %s замечаний', 'There are no %s issues'],
    opened: ['открытых', 'open'],
    completed: ['устранённых', 'completed'],
    verified: ['закрытых', 'verified'],
  },
});
