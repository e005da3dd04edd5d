import type { Words } from '../../Words';

export const analytics: Words = {
  'project.analytics': {
    startDate: ['Дата начала', 'Start Date'],
    endDate: ['Дата окончания', 'End Date'],
    lastUpdateTime: ['Данные собраны ', 'The data was collected at '],
    buttons: {
      checkboxArchived: ['Архивные замечания', 'Archived issues'],
      download: ['Скачать', 'Download'],
      print: ['Печать', 'Print'],
      update: ['Обновить', 'Update'],
      oldAnalytics: ['Прежняя аналитика', 'Old analytics'],
    },
  },
};
