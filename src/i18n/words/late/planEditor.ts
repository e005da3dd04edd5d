import type { Words } from '../../Words';

/** The texts of the plan editor and of the pages around it. */
export const planEditor: Words = {
  editor: {
    loadingPlanStruct: ['Загрузка структуры плана...', 'Loading Plan Structure...'],
    wrongPlanId: ['Неверный идентификатор плана', 'Wrong plan ID'],
    planDeleted: ['План был удалён', 'Plan has been deleted'],
    selectPlaceToBind: ['Укажите место замечания', 'Select location to issue'],
    bindConfirm: ['Разместить замечание?', 'Place issue?'],
    cloneFromDeleted: ['Замечание, которое вы хотите клонировать, удалено', 'Issue you want to clone is deleted'],
    bindTaskDeleted: ['Замечание, которое вы хотите отметить, удалено', 'Issue you want to mark is deleted'],
  },
  'editor.topMenu.sheetTasks': ['Замечания листа', "The sheet's issues"],
  'editor.layers': {
    title: ['Слои', 'Layers'],
    'hide-all': ['Скрыть все', 'Hide all'],
    'show-all': ['Показать все', 'Show all'],
    plan: ['Слои плана:', 'Plan Layers:'],
    task: ['Замечания:', 'Issues:'],
    anno: ['Пометки', 'Annotations'],
    bim: ['Объекты BIM:', 'BIM objects:'],
    notDefinedLayer: ['Без названия', 'Unnamed'],
    unVisibleInfo: [
      'Слой замечаний «%s» был скрыт и снова показан',
      'The layer of issues "%s" was hidden and is shown again',
    ],
    taskFiltered: ['Замечание скрыто условиями фильтра', 'The issue hidden by filter conditions'],
  },
  'sheetTasks.state': {
    opened: ['Открытые', 'Open'],
    completed: ['Выполненные', 'Complete'],
    verified: ['Проверенные', 'Verified'],
  },
  'editor.unit-scale': {
    title: ['Укажите размер', 'Enter dimensions'],
    length: ['Длина отрезка', 'Length of the line'],
    unit: ['Единица измерения', 'Unit'],
  },
  units: {
    inches: ['Дюймы', 'Inches'],
    feet: ['Футы', 'Feet'],
    yards: ['Ярды', 'Yards'],
    miles: ['Мили', 'Miles'],
    mm: ['Миллиметры', 'Millimeters'],
    cm: ['Сантиметры', 'Centimeters'],
    m: ['Метры', 'Meters'],
    km: ['Километры', 'Kilometers'],
  },
  'editor.options': {
    title: ['Параметры', 'Options'],
    loading: ['Загрузка...', 'Loading...'],
    mainInfo: ['Основная информация', 'Main information'],
    planName: ['Название плана', 'Plan name'],
    planPath: ['Расположение', 'Plan path'],
    sheetName: ['Название листа', 'Sheet name'],
    unitSettings: ['Единицы измерения', 'Unit settings'],
    displayUnits: ['Показывать в', 'Display units'],
    planUnits: ['Единицы чертежа', 'Plan units'],
    scale: ['Масштаб', 'Scale'],
  },
  'editor.subplans': {
    title: ['Подпланы', 'Subplans'],
    'hide-all': ['Скрыть все', 'Hide all'],
    'show-all': ['Показать все', 'Show all'],
    search: ['Поиск:', 'Search:'],
    sheets: ['Листы плана', "Plan's sheets"],
  },
  subplans: {
    choosePlan: ['Выберите план', 'Choose a plan'],
    'empty-subplan-name': ['Подплан', 'Subplan'],
    'empty-sheet-name': ['Лист', 'Sheet'],
    'psd-empty': ['Нет планов', 'No plans'],
    'sheets-empty': ['В плане нет листов', 'The plan has no sheets'],
    'successful-add': ['Подплан добавлен', 'The subplan is added'],
    error: {
      circularSubplan: [
        'Подплан выбранного плана — генплан для текущего',
        "The chosen plan's subplan is a master plan of the current plan",
      ],
      isGenplanToTarget: [
        'Выбранный план — генплан для текущего',
        'The chosen plan is a master plan of the current plan',
      ],
      lowerLevelAdd: ['План уже добавлен уровнем ниже', 'The plan is already added on a level below'],
    },
  },
  'plan-loader': {
    'no-plan-data': ['Нет данных плана', 'No data for plan'],
    'no-access': ['У вас нет прав на загрузку планов', "You don't have permission to load plans"],
    'no-sheet': ['Нет листов', 'No sheets'],
    'no-sheet-data': ['Нет данных листа', 'No data for sheet'],
  },
};
