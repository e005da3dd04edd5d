import type { Words } from '../../Words';

/** The texts about tasks and building objects on a plan. */
export const taskPins: Words = {
  'viewer.card': {
    open: ['Открыть замечание', 'Open the issue'],
    clone: ['Клонировать замечание', 'Clone the issue'],
    openObject: ['Открыть объект', 'Open the object'],
    pinTask: ['Добавить замечание к объекту', 'Add an issue to the object'],
    tasks: ['Замечаний:', 'Issues:'],
  },
  'viewer.selectBeforeWarn.bim': ['Сначала выберите BIM-объект', 'First select the BIM object'],
  'viewer.error.noAccessToRemove': ['Нет прав на удаление элементов', 'No access to remove item(s)'],
  'viewer.tools': {
    tasks: ['Замечания', 'Issues'],
    'simple-task': ['Новое замечание', 'New issue'],
    'clone-task': ['Клонировать замечание', 'Clone an issue'],
    'bim-object': ['Замечание к BIM-объекту', 'Issue on a BIM object'],
    'bind-task': ['Отметить замечание на плане', 'Mark the issue on the plan'],
  },
  dict: {
    title: ['Справочник типовых замечаний', 'Typical issues directory'],
    selectTitle: ['Выберите тип нормативного документа или', 'Select the type of regulatory document or'],
    selectTitleBtn: ['Создать замечание вручную', 'Create issue manually'],
    selectPl: ['Название или описание', 'To search, enter the typical issue title or part of description'],
    seeMore: ['Показать ещё...', 'Show more...'],
    footerTitle: [
      'НЕ является официальным документом. Только для справки',
      'NOT an official document. For information purposes only',
    ],
    noConnection: ['Доступ к справочнику нормативов ограничен', 'Access to standards directory is restricted'],
    loads: { getting: ['Загрузка справочника...', 'Loading the directory...'] },
  },
  'editor.bim': {
    propsT: ['Свойства', 'Properties'],
    statusesTitle: ['Статус', 'Status'],
    status: ['Текущий статус', 'Current status'],
    'no-status': ['Без статуса', 'No status'],
    completed: ['Выполнено', 'Completed'],
    accepted: ['Принято', 'Accepted'],
    changedCompletedDate: ['Переведено в статус «Выполнено»', 'Changed to status Complete'],
    changedAcceptedDate: ['Переведено в статус «Принято»', 'Changed to status Accepted'],
  },
};
