import type { Words } from '../../Words';

export const confirmRemove: Words = {
  confirmRemove: {
    baseArchive: ['Архивировать %s?', 'Archive %s?'],
    base: ['Вы действительно хотите удалить %s?', 'Do you really want to delete %s?'],
    archive: ['Архивировать', 'Archive'],
    delete: ['Удалить', 'Delete'],
    cancel: ['Отменить', 'Cancel'],
    description: {
      project: [
        'Вместе с ним в архив попадут вложенные элементы, папки, планы и замечания.',
        'The elements, folders, plans and issues in it are archived with it.',
      ],
      folder: [
        'Вместе с папкой в архив попадут её документы и замечания на них.',
        'Its documents, and the issues on them, are archived with it.',
      ],
      plan: ['Вместе с документом в архив попадут замечания на нём.', 'The issues on it are archived with it.'],
    },
    parts: {
      project: ['элемент', 'element'],
      folder: ['папку', 'catalog'],
      plan: ['документ', 'document'],
      plans: ['документы', 'documents'],
      user: ['пользователя', 'user'],
      org: ['компанию', 'company'],
      userOfRole: ['пользователя из роли', 'the user from the role'],
      orgOfRole: ['компанию из роли', 'the company from the role'],
      attachment: ['файл', 'attachment'],
      document: ['документ', 'document'],
      checkitem: ['пункт проверки', 'check item'],
      task: ['замечание', 'issue'],
      comment: ['комментарий', 'comment'],
      annotation: ['пометку', 'markup'],
      report: ['отчёт', 'report'],
    },
  },
};
