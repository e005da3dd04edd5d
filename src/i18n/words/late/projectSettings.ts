import type { Words } from '../../Words';

export const projectSettings: Words = {
  'project.settings': {
    t: ['Настройки', 'Settings'],
    general: ['Основная информация', 'Main Info'],
    name: ['Название проекта', 'Project Name'],
    workName: ['Название элемента структуры', 'Structure Element Name'],
    code: ['Шаблон номера замечания', 'Pattern of issue number'],
    codePattern: ['Номер', 'Number'],
    codeError: [
      'Шаблон номера замечания должен содержать "{Номер}"',
      'Pattern of issue number should contain "{Number}"',
    ],
    codeRootError: [
      'Шаблон номера замечания верхнего уровня должен содержать "{Номер}" и не может быть пустым',
      'Top-level pattern of issue number should contain "{Number}" and should not be empty',
    ],
    startDate: ['Дата начала', 'Start Date'],
    endDate: ['Дата окончания', 'End Date'],
    address: { title: ['Объект', 'Object'], full: ['Полный адрес объекта', 'Full Object Address'] },
    objectName: ['Полное наименование объекта', 'Full object name'],
    objectShortName: ['Краткое наименование объекта', 'Short object name'],
    reportCity: ['Город', 'City'],
    codifier: ['Кодификатор', 'Codifier'],
    startDayOfWeek: ['Начало недели', 'Week begins'],
    notifyTime: ['Время уведомлений', 'Notification time'],
    attributes: {
      title: ['Атрибуты', 'Attribute'],
      name: ['Наименование', 'Name attribute'],
      gencontractor: ['Генподрядчик', 'General contractor'],
      genplaner: ['Генпроектировщик', 'General planner'],
      status: ['Статус', 'Status attribute'],
      statusTypes: {
        buildStage: ['В стадии строительства', 'In build stage'],
        carryToMorvel: ['Передан в Morvel', 'Carried to Morvel'],
      },
      contract: ['Договор', 'Contract'],
      contractTypes: {
        directContract: ['Прямой договор', 'Direct contract'],
        agentsAssignment: ['Агентское поручение', "Agent's Assignment"],
      },
    },
    error: {
      getChildStructures: ['Ошибка при получении дочерних элементов', 'Error retrieving child elements'],
    },
  },
};
