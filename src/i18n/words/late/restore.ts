import type { Words } from '../../Words';

export const restore: Words = {
  restore: {
    title: ['Восстановить', 'Restore'],
    work: {
      confirmRestore: ['Восстановить элементы?', 'Do you really want to restore the elements?'],
      emptySelection: ['Выберите элементы для восстановления', 'Please select some elements to restore'],
      archivedParent: ['Родительский элемент некоторых элементов удалён', 'Some elements have deleted parent'],
      someNoAccess: [
        'Нет доступа на восстановление некоторых элементов',
        "You don't have access to restore some elements",
      ],
      someNotArchived: ['Некоторые элементы не удалены', "Some elements aren't deleted"],
    },
    psd: {
      confirmRestore: ['Восстановить документы?', 'Do you really want to restore the documents?'],
      emptySelection: ['Выберите документы для восстановления', 'Please select some documents to restore'],
      archivedParent: ['Родительский элемент некоторых документов удалён', 'Some documents have deleted parent'],
      someNoAccess: [
        'Нет доступа на восстановление некоторых документов',
        "You don't have access to restore some documents",
      ],
      someNotArchived: ['Некоторые документы не удалены', "Some documents aren't deleted"],
    },
    task: {
      confirmRestore: ['Восстановить замечания?', 'Do you really want to restore the issues?'],
      emptySelection: ['Выберите замечания для восстановления', 'Please select some issues to restore'],
      archivedParent: ['Родительский элемент некоторых замечаний удалён', 'Some issues have deleted parent'],
      someNoAccess: [
        'Нет доступа на восстановление некоторых замечаний',
        "You don't have access to restore some issues",
      ],
      someNotArchived: ['Некоторые замечания не удалены', "Some issues aren't deleted"],
    },
  },
};
