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
    title: ['Новое замечание', 'New issue'],
    selectTitle: ['Выберите типовое замечание или', 'Choose a typical issue or'],
    selectTitleBtn: ['Создать вручную', 'Create manually'],
    selectPl: ['Поиск по справочнику', 'Search the directory'],
    seeMore: ['Показать ещё', 'Show more'],
    footerTitle: ['Замечания из справочника нормативов', 'Issues from the directory of norms'],
    noConnection: ['Справочник не загрузился', 'The directory could not be loaded'],
    loads: { getting: ['Загрузка справочника...', 'Loading the directory...'] },
  },
  'editor.bim': {
    propsT: ['Свойства', 'Properties'],
    statusesTitle: ['Статус', 'Status'],
    status: ['Текущий статус', 'Current status'],
    'no-status': ['Без статуса', 'No status'],
    completed: ['Выполнено', 'Completed'],
    accepted: ['Принято', 'Accepted'],
    changedCompletedDate: ['Выполнено', 'Completed on'],
    changedAcceptedDate: ['Принято', 'Accepted on'],
  },
};
