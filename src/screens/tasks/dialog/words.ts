import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  issueDialog: {
    tab: {
      main: {
        title: ['Основное', 'Main'],
        structureElement: ['Элемент структуры', 'Structure element'],
        code: ['Номер', 'Number'],
        codePlaceholder: ['Введите номер', 'Enter a number'],
        location: ['Местоположение', 'Location'],
        locationPlaceholder: ['Где это находится', 'Where it is'],
        proposal: ['Предложение по устранению', 'Proposed remedy'],
        proposalPlaceholder: ['Как это исправить', 'How to put it right'],
        createdDate: ['Дата создания', 'Created'],
        dueDate: ['Срок устранения', 'Due date'],
        completeDate: ['Дата закрытия', 'Verified on'],
        completeDatePlaceholder: ['Не закрыто', 'Not verified yet'],
        reportDate: ['Дата предписания', 'Order date'],
        datePlaceholder: ['дд.мм.гггг', 'dd.mm.yyyy'],
      },
      files: { title: ['Файлы', 'Files'] },
      documents: { title: ['Документы', 'Documents'] },
      history: { title: ['История', 'History'] },
      comments: { title: ['Комментарии', 'Comments'] },
    },
    actions: {
      important: ['Важное', 'Important'],
      favorites: ['Избранное', 'Favorites'],
      document: ['Сформировать документ', 'Create document'],
      'mobile.document': ['Документ', 'Document'],
      archive: ['Архивировать', 'Archive'],
      'mobile.archive': ['В архив', 'Archive'],
    },
    takeOffPlan: ['Снять замечание с плана?', 'Take the issue off the plan?'],
    event: {
      remove: ['Замечание было удалено', 'Issue has been removed'],
      noDate: ['Дата не сохранена. %s: %s', 'The date was not saved. %s: %s'],
      replaced: [
        'Пока не было связи, этот текст изменил коллега. Ваш не сохранён: %s',
        'A colleague has changed this text while you were offline. Yours was not saved: %s',
      ],
      replaces: [
        'Пока вы писали, этот текст изменил коллега. Ваш заменил его текст: %s',
        'A colleague has changed this text while you were writing. Yours has replaced it: %s',
      ],
    },
    error: {
      update: ['Не удалось изменить замечание', 'Failed to change issue'],
      empty: ['Номер не может быть пустым', 'The number cannot be empty'],
    },
  },
  // Keys of their own: an organisation renames more of "edit-task" than is written yet.
  'edit-task.noAccessRemove': ['Нет доступа на удаление замечания', "You don't have permission do delete issue"],
  'edit-task.noOfflineEdit': {
    code: ['Номер нельзя изменить без связи', 'The number cannot be changed while you are offline'],
  },
});
