import type { Words } from '../../Words';

/** The texts of the section "editor" that are needed only on a plan. */
export const planEditor: Words = {
  'editor.layers': {
    task: ['Замечания:', 'Issues:'],
    unVisibleInfo: [
      'Слой замечаний «%s» был скрыт и снова показан',
      'The layer of issues "%s" was hidden and is shown again',
    ],
    taskFiltered: ['Замечание скрыто условиями фильтра', 'The issue hidden by filter conditions'],
  },
  'editor.cloneFromDeleted': [
    'Замечание, которое вы хотите клонировать, удалено',
    'Issue you want to clone is deleted',
  ],
};
