import type { Words } from '../../Words';

export const msProject: Words = {
  'msproject.mspTasks': {
    title: ['Графики MS Project', 'MS Project schedules'],
    searchPlaceholder: ['Работа или номер', 'Name or number of a task'],
    sync: ['Синхронизировать', 'Synchronise'],
    showMoreProjects: ['Показать ещё проекты', 'Show more projects'],
    showMoreTasks: ['Показать ещё работы', 'Show more tasks'],
    listShowMore: ['Показать ещё', 'Show more'],
    noAccessPage: ['У вас больше нет прав на просмотр графиков', 'You no longer have permission to read schedules'],
    noAccessEdit: ['У вас нет прав на изменение этого графика', "You don't have permission to change this schedule"],
    noElement: ['Этой работы нет в графике', 'This task is not in the schedule'],
    oldData: [
      'Данные не обновлялись больше суток. Подключитесь к сети, чтобы менять график',
      'The data is more than a day old. Connect to the network to change the schedule',
    ],
    lessThanMinPercent: [
      'Процент выполнения нельзя уменьшить: он возвращён к прежнему значению',
      'The completion cannot go down: it is back at its former value',
    ],
    archived: [
      'График «%s» тем временем отправили в архив, и ваши записи вместе с ним. Внесите их ещё раз в новый график',
      'The schedule “%s” was archived meanwhile, and your entries with it. Enter them again in the new schedule',
    ],
    syncFailed: ['Не удалось синхронизировать график', 'The schedule could not be synchronised'],
    counters: {
      open: ['Открытые', 'Open'],
      overdue: ['Просрочены', 'Overdue'],
      complete: ['Выполнены', 'Complete'],
    },
    list: {
      title: ['Работа', 'Task'],
      startDate: ['Начало', 'Start'],
      endDate: ['Окончание', 'Finish'],
      completion: ['Выполнено', 'Complete'],
      comments: ['Комментарии', 'Comments'],
      tasks: ['Замечания', 'Issues'],
    },
    syncState: {
      onDevice: ['Изменение ещё не отправлено', 'The change has not been sent yet'],
      onTarnellServer: ['На сервере, в MS Project ещё не передано', 'On the server, not yet in MS Project'],
    },
    filters: {
      msptaskTimeGroup: ['Даты', 'Dates'],
      startDateBegin: ['Начало с', 'Starts from'],
      startDateEnd: ['Начало по', 'Starts until'],
      finishDateBegin: ['Окончание с', 'Finishes from'],
      finishDateEnd: ['Окончание по', 'Finishes until'],
      project: ['Проект', 'Project'],
      nullProject: ['Без проекта', 'Without a project'],
      selectFilterTitle: ['Выберите тип фильтра', 'Select filter type'],
      selectFilterDate: ['Выберите дату', 'Select filter date'],
      selectMspTaskObject: ['Выберите проекты', 'Select projects'],
    },
  },
  'msproject.tasks': {
    title: ['Замечания по работе графика', 'Issues of the scheduled task'],
    noAccessCreate: ['У вас нет прав на создание замечаний', "You don't have permission to create issues"],
  },
  'msproject.comments': {
    title: ['Комментарии к работе графика', 'Comments on the scheduled task'],
    noAccessCreate: ['У вас нет прав на добавление комментариев', "You don't have permission to write comments"],
    noAccessRemove: ['У вас нет прав на удаление комментария', "You don't have permission to remove comment"],
  },
  'empty.mspTasks': ['Таких работ в графиках нет', 'The schedules have no such tasks'],
};
