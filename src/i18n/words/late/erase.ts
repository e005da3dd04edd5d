import type { Words } from '../../Words';

export const erase: Words = {
  erase: {
    title: ['Стереть', 'Erase'],
    buttonTitle: ['Стереть', 'Erase'],
    /** What a user types to confirm. */
    eraseWord: ['удалить', 'erase'],
    work: {
      confirmErase: ['Введите "УДАЛИТЬ", чтобы стереть элементы', 'Enter "ERASE" to erase the elements'],
      wrongEraseWord: ['Введите "УДАЛИТЬ", чтобы стереть элементы', 'Enter "ERASE" to erase the elements'],
      emptySelection: ['Выберите элементы, которые нужно стереть', 'Please select some works to erase'],
      someNoAccess: ['Нет доступа на стирание некоторых элементов', "You don't have access to erase some elements"],
      someNotArchived: ['Некоторые элементы не удалены', "Some elements aren't deleted"],
    },
    psd: {
      confirmErase: ['Введите "УДАЛИТЬ", чтобы стереть документы', 'Enter "ERASE" to erase the documents'],
      wrongEraseWord: ['Введите "УДАЛИТЬ", чтобы стереть документы', 'Enter "ERASE" to erase the documents'],
      emptySelection: ['Выберите документы, которые нужно стереть', 'Please select some documents to erase'],
      someNoAccess: ['Нет доступа на стирание некоторых документов', "You don't have access to erase some documents"],
      someNotArchived: ['Некоторые документы не удалены', "Some documents aren't deleted"],
    },
    task: {
      confirmErase: ['Введите "УДАЛИТЬ", чтобы стереть замечания', 'Enter "ERASE" to erase the issues'],
      wrongEraseWord: ['Введите "УДАЛИТЬ", чтобы стереть замечания', 'Enter "ERASE" to erase the issues'],
      emptySelection: ['Выберите замечания, которые нужно стереть', 'Please select some issues to erase'],
      someNoAccess: ['Нет доступа на стирание некоторых замечаний', "You don't have access to erase some issues"],
      someNotArchived: ['Некоторые замечания не удалены', "Some issues aren't deleted"],
    },
  },
};
