import type { Words } from '../Words';

/** Tasks are precepts here, projects are companies and structure elements are types of work. */
export const oTz: Words = {
  project: {
    'loading-projects': ['Загрузка организаций...', 'Loading companies...'],
    'root-works': { addPrompt: ['Новая организация', 'Add new company'] },
    works: {
      t: ['Виды работ', 'Type of works'],
      subt: ['Виды работ:', 'Type of works:'],
      addPrompt: ['Новый вид работ', 'Add new type of work'],
      import: { creatingMpp: ['Создание видов работ...', 'Creating types of work...'] },
    },
    psd: { fromProject: ['Создать из организации', 'Create from company'] },
    settings: { name: ['Название организации', 'Company name'] },
    remarks: {
      t: ['Предписания', 'Precepts'],
      addPrompt: ['Новое предписание', 'New precept'],
      noRemarksForPrecept: ['Нет предписаний для печати', 'No precepts to print'],
      noRemarksForReport: ['Нет предписаний для отчета', 'No precepts for the report'],
      createDialog: { t: ['Новое предписание', 'New precept'] },
    },
  },
  'dash-menu': { projects: ['Организации', 'Companies'] },
  'dash-projects': { title: ['Организации', 'Companies'] },
  noData: { title: ['Ошибка загрузки организаций', 'Error loading companies'] },
  'search-projects': {
    title: ['Виды работ', 'Type of works'],
    seeAll: ['Посмотреть все виды работ', 'See all types of work'],
    empty: ['У вас пока нет видов работ', 'You have no types of work yet'],
    numbers: {
      nom: ['вид работ', 'type of work'],
      gen: ['вида работ', 'types of work'],
      plu: ['видов работ', 'types of work'],
    },
  },
  login: { inviteWelcome: ['Вас пригласили в организацию', 'You have been invited to a company'] },
  'edit-task': {
    title: ['Предписание', 'Precept'],
    creator: ['Создатель предписания', 'Precept creator'],
    reportTypePl: ['Выберите тип предписания', 'Select precept type'],
    layerNotVisible: ['Слой этого предписания скрыт', "This precept's layer is hidden"],
    noAccessRemove: ['Нет доступа на удаление предписания', "You don't have permission to delete the precept"],
    noAccessCreate: ['Нет доступа на создание предписания', "You don't have permission to create precepts"],
    noAccessClone: ['Нет доступа на клонирование предписания', "You don't have permission to clone the precept"],
    empty: ['Предписание не найдено', 'Precept not found'],
    cloneDialog: {
      t: ['Клонирование предписания', 'Clone the precept'],
      sub: ['Выберите, что перенести в новое предписание', 'Select what to take over into the new precept'],
    },
  },
  sheetTasks: {
    title: ['Предписания', 'Precepts'],
    'no-tasks': ['Предписаний пока нет', 'There are no precepts yet'],
    loading: ['Загрузка предписаний...', 'Loading precepts...'],
  },
  editor: {
    layers: {
      task: ['Предписания:', 'Precepts:'],
      unVisibleInfo: [
        'Слой предписаний «%s» был скрыт и снова показан',
        'The layer of precepts "%s" was hidden and is shown again',
      ],
      taskFiltered: ['Предписание скрыто условиями фильтра', 'The precept is hidden by filter conditions'],
    },
    cloneFromDeleted: [
      'Предписание, которое вы хотите клонировать, удалено',
      'The precept you want to clone is deleted',
    ],
  },
  viewer: { selectBeforeWarn: { taskClone: ['Сначала выберите предписание', 'First select the precept'] } },
  fenPoint: { task: { title: ['Название предписания', 'Precept title'] } },
  dict: { selectTitleBtn: ['создайте предписание вручную', 'Create the precept manually'] },
  empty: {
    projects: [
      'У вас пока нет организаций. Нажмите "ДОБАВИТЬ", чтобы создать организацию',
      'You have no companies yet. Click "ADD" to create a company',
    ],
    projectsNoBtn: ['У вас пока нет организаций', 'You have no companies yet'],
    works: ['У вас пока нет видов работ', 'You have no types of work yet'],
    remarks: { title: ['%s предписаний нет', 'There are no %s precepts'] },
  },
  favorite: {
    projects: ['Организации', 'Companies'],
    works: ['Виды работ', 'Type of works'],
    remarks: ['Предписания', 'Precepts'],
  },
  removed: {
    project: ['К сожалению, организация %sбольше недоступна', 'Sorry, the company %sis no longer available'],
    work: ['К сожалению, вид работ %sбольше недоступен', 'Sorry, the type of work %sis no longer available'],
    task: ['К сожалению, предписание %sбольше недоступно', 'Sorry, the precept %sis no longer available'],
  },
  dateBoundError: {
    messagePart: {
      ofProject: ['организации', 'of company'],
      ofWork: ['вида работ', 'of type of work'],
      ofParentWork: ['родительского вида работ', 'of parent type of work'],
      ofChildWork: ['вложенного вида работ', 'of child type of work'],
    },
  },
  confirmRemove: {
    parts: {
      project: ['организацию', 'company'],
      task: ['предписание', 'precept'],
    },
  },
  restore: {
    work: {
      confirmRestore: ['Восстановить виды работ?', 'Do you really want to restore the types of work?'],
      emptySelection: ['Выберите виды работ для восстановления', 'Please select some types of work to restore'],
      archivedParent: ['Родительский элемент некоторых видов работ удалён', 'Some types of work have deleted parent'],
      someNoAccess: [
        'Нет доступа на восстановление некоторых видов работ',
        "You don't have access to restore some types of work",
      ],
      someNotArchived: ['Некоторые виды работ не удалены', "Some types of work aren't deleted"],
    },
    task: {
      confirmRestore: ['Восстановить предписания?', 'Do you really want to restore the precepts?'],
      emptySelection: ['Выберите предписания для восстановления', 'Please select some precepts to restore'],
      archivedParent: ['Родительский элемент некоторых предписаний удалён', 'Some precepts have deleted parent'],
      someNoAccess: [
        'Нет доступа на восстановление некоторых предписаний',
        "You don't have access to restore some precepts",
      ],
      someNotArchived: ['Некоторые предписания не удалены', "Some precepts aren't deleted"],
    },
  },
  erase: {
    work: {
      confirmErase: ['Введите "УДАЛИТЬ", чтобы стереть виды работ', 'Enter "ERASE" to erase the types of work'],
      wrongEraseWord: ['Введите "УДАЛИТЬ", чтобы стереть виды работ', 'Enter "ERASE" to erase the types of work'],
      emptySelection: ['Выберите виды работ, которые нужно стереть', 'Please select some types of work to erase'],
      someNoAccess: [
        'Нет доступа на стирание некоторых видов работ',
        "You don't have access to erase some types of work",
      ],
      someNotArchived: ['Некоторые виды работ не удалены', "Some types of work aren't deleted"],
    },
    task: {
      confirmErase: ['Введите "УДАЛИТЬ", чтобы стереть предписания', 'Enter "ERASE" to erase the precepts'],
      wrongEraseWord: ['Введите "УДАЛИТЬ", чтобы стереть предписания', 'Enter "ERASE" to erase the precepts'],
      emptySelection: ['Выберите предписания, которые нужно стереть', 'Please select some precepts to erase'],
      someNoAccess: ['Нет доступа на стирание некоторых предписаний', "You don't have access to erase some precepts"],
      someNotArchived: ['Некоторые предписания не удалены', "Some precepts aren't deleted"],
    },
  },
  move: {
    work: { emptySelection: ['Выберите виды работ для перемещения', 'Please select some types of work to move'] },
    popup: {
      moveToItself: ['Нельзя переместить вид работ в самого себя', "A type of work can't be moved into itself"],
      moveToSamePlace: ['Вид работ уже находится здесь', 'The type of work is already here'],
      changeProject: ['Выберите другую организацию', 'Select another company'],
    },
  },
};
