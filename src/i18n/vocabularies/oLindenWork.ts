import type { Words } from '../Words';

/** Tasks are documents here. */
export const oLindenWork: Words = {
  editor: {
    layers: {
      task: ['Документы:', 'Documents:'],
      unVisibleInfo: [
        'Слой документов «%s» был скрыт и снова показан',
        'The layer of documents "%s" was hidden and is shown again',
      ],
      taskFiltered: ['Документ скрыт условиями фильтра', 'The document is hidden by filter conditions'],
    },
    cloneFromDeleted: ['Документ, который вы хотите клонировать, удалён', 'The document you want to clone is deleted'],
  },
  viewer: { selectBeforeWarn: { taskClone: ['Сначала выберите документ', 'First select the document'] } },
  fenPoint: { task: { title: ['Название документа', 'Document title'] } },
  sheetTasks: {
    title: ['Документы', 'Documents'],
    'no-tasks': ['Документов пока нет', 'There are no documents yet'],
    loading: ['Загрузка документов...', 'Loading documents...'],
    state: {
      opened: ['Открытые', 'Open'],
      completed: ['Устраненные', 'Complete'],
      verified: ['Закрытые', 'Verified'],
    },
  },
  'edit-task': {
    title: ['Документ', 'Document'],
    creator: ['Создатель документа', 'Document creator'],
    makePrecept: ['Сформировать документ', 'Generate document'],
    reportTypePl: ['Выберите тип документа', 'Select document type'],
    confirmRemove: ['Удалить документ?', 'Delete the document?'],
    assign: ['Ответственный за документ', 'Responsible for the document'],
    layerNotVisible: ['Слой этого документа скрыт', "This document's layer is hidden"],
    noAccessRemove: ['Нет доступа на удаление документа', "You don't have permission to delete the document"],
    noAccessCreate: ['Нет доступа на создание документа', "You don't have permission to create documents"],
    empty: ['Документ не найден', 'Document not found'],
    state: {
      opened: ['Открыт', 'Open'],
      completed: ['Устранен', 'Complete'],
      verified: ['Закрыт', 'Verified'],
    },
  },
  project: {
    remarks: {
      t: ['Документы', 'Documents'],
      types: {
        opened: ['Открытые', 'Open'],
        completed: ['Устраненные', 'Complete'],
        verified: ['Закрытые', 'Verified'],
      },
      addPrompt: ['Новый документ', 'New document'],
      'precept-error': ['Не удалось сформировать документ', 'Could not generate the document'],
      'precept-sent-on-email': ['Документ отправлен вам на почту', 'The document has been sent to your email'],
      'precept-as-attach': [
        'Документ формируется. Когда он будет готов, он появится во вложениях.',
        'The document is being generated. It will be added as an attachment once ready.',
      ],
      'download-precept': ['Распечатать документ', 'Print document'],
    },
  },
  empty: { remarks: { title: ['%s документов нет', 'There are no %s documents'] } },
  favorite: {
    psd: ['Чертежи', 'Drawings'],
    remarks: ['Документы', 'Documents'],
  },
  'app-settings': { photo: { minimum: ['Оптимальное для документа', 'Optimal for document'] } },
  removed: { task: ['К сожалению, документ %sбольше недоступен', 'Sorry, the document %sis no longer available'] },
  dict: { selectTitleBtn: ['создайте документ вручную', 'Create the document manually'] },
  remTask: {
    types: {
      notification: ['Уведомление СК', 'SK Notification'],
      prescription: ['Предписание СК', 'SK Prescription'],
      memorandum: ['Служебная записка СК', 'SK Memorandum'],
      task: ['Задача СК', 'SK Issue'],
      report: ['Отчет СК', 'SK Report'],
      notificationPim: ['Уведомление ПИМ', 'PIM Notification'],
      prescriptionPim: ['Предписание ПИМ', 'PIM Prescription'],
      memorandumPim: ['Служебная записка ПИМ', 'PIM Memorandum'],
      reportPim: ['Отчет ПИМ', 'PIM Report'],
    },
  },
  restore: {
    task: {
      confirmRestore: ['Восстановить документы?', 'Do you really want to restore the documents?'],
      emptySelection: ['Выберите документы для восстановления', 'Please select some documents to restore'],
      archivedParent: ['Родительский элемент некоторых документов удалён', 'Some documents have deleted parent'],
      someNoAccess: [
        'Нет доступа на восстановление некоторых документов',
        "You don't have access to restore some documents",
      ],
      someNotArchived: ['Некоторые документы не удалены', "Some documents aren't deleted"],
    },
  },
  erase: {
    task: {
      confirmErase: ['Введите "УДАЛИТЬ", чтобы стереть документы', 'Enter "ERASE" to erase the documents'],
      wrongEraseWord: ['Введите "УДАЛИТЬ", чтобы стереть документы', 'Enter "ERASE" to erase the documents'],
      emptySelection: ['Выберите документы, которые нужно стереть', 'Please select some documents to erase'],
      someNoAccess: ['Нет доступа на стирание некоторых документов', "You don't have access to erase some documents"],
      someNotArchived: ['Некоторые документы не удалены', "Some documents aren't deleted"],
    },
  },
};
