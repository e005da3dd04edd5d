import type { Words } from '../../Words';

export const works: Words = {
  'dash-projects': {
    title: ['Проекты', 'Projects'],
    add: ['Добавить', 'Add New'],
  },
  'project.root-works': { addPrompt: ['Новый проект', 'Add new project'] },
  'project.works': {
    t: ['Структура', 'Structure'],
    subt: ['Элементы структуры:', 'Structure elements:'],
    add: ['Добавить', 'Add New'],
    addPrompt: ['Новый элемент структуры', 'Add new structure element'],
    added: ['добавлено %s', 'added %s'],
    placeholder: ['Введите название', 'Enter structure element name'],
    hasDocuments: ['Документация', 'Documentation'],
    info: { remainCount: ['На текущем уровне', 'On the current level'] },
    counters: ['Замечания: открытые, устранённые, закрытые', 'Issues: open, complete, verified'],
    import: {
      title: ['Импорт', 'Import'],
      importMpp: ['Загрузка файла MS Project', 'Loading MS Project file'],
      importXml: ['Загрузка файла', 'Loading file'],
      loading: ['Идёт загрузка, подождите', 'Loading, please wait'],
      importing: ['Идёт импорт...', 'Importing...'],
      creatingMpp: ['Создание элементов структуры...', 'Creating structure elements...'],
      errorCreatingMpp: ['Не удалось создать элементы структуры', 'Structure elements could not be created'],
      unsupportedType: ['Импортировать можно только файлы MPP и XML', 'Only MPP and XML files can be imported'],
    },
  },
  'project.filter': {
    attrName: ['Атрибут «Наименование»', 'Name attribute'],
    attrStatus: ['Статус', 'Status attribute'],
    attrContract: ['Договор', 'Contract'],
    'status-buildStage': ['В стадии строительства', 'In build stage'],
    'status-carryToMorvel': ['Передан в Morvel', 'Carried to Morvel'],
    'contract-directContract': ['Прямой договор', 'Direct contract'],
    'contract-agentsAssignment': ['Агентское поручение', "Agent's Assignment"],
    empty: ['Не задано', 'Not set'],
  },
  'empty.projects': [
    'У вас пока нет проектов. Нажмите «Добавить», чтобы создать первый',
    'You have no projects yet. Click "ADD NEW" to create the first one',
  ],
  'empty.projectsNoBtn': [
    'У вас пока нет проектов. Попросите администратора добавить вас в проект',
    'You have no projects yet. Ask your administrator to add you to one',
  ],
  'empty.works': ['У вас пока нет элементов структуры', 'You have no structure elements yet'],
  'selected-list.select': ['Выбрать', 'Select'],
  'report-list.selectedListTitle': ['Выбрано:', 'Selected:'],
  confirmDuplicate: {
    title: ['Дублировать вместе с документацией?', 'Duplicate with documentation?'],
    description: [
      'Копии появятся рядом с исходными элементами. Если ответить «Нет», папки и документы в них не попадут.',
      'The copies appear beside the originals. With "No" they are made without folders and documents.',
    ],
    error: {
      emptyList: ['Выберите элементы для дублирования', 'Select items to duplicate'],
      noAccess: ['Нет доступа на дублирование элементов', 'No access to duplicate elements'],
    },
  },
};
