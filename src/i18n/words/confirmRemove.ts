import type { Words } from '../Words';

export const confirmRemove: Words = {
  confirmRemove: {
    baseArchive: ['Архивировать %s?', 'Archive %s?'],
    base: ['Вы действительно хотите удалить %s?', 'Do you really want to delete %s?'],
    archive: ['Архивировать', 'Archive'],
    delete: ['Удалить', 'Delete'],
    cancel: ['Отменить', 'Cancel'],
    description: {
      project: [
        'Вместе с объектом в архив попадут его папки, планы и замечания.',
        'Its folders, plans and tasks are archived with it.',
      ],
    },
    parts: {
      project: ['объект', 'project'],
      folder: ['папку', 'folder'],
      plan: ['план', 'plan'],
      plans: ['планы', 'plans'],
      task: ['замечание', 'task'],
      comment: ['комментарий', 'comment'],
      attachment: ['файл', 'attachment'],
      document: ['документ', 'document'],
      annotation: ['пометку', 'markup'],
      report: ['отчёт', 'report'],
    },
  },
};
