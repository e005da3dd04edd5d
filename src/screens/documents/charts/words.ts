import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'project.analytics': {
    selectChart: ['Выберите график', 'Select chart'],
    noCharts: ['Вам не доступен ни один график', "You can't access any charts"],
    noConnection: ['Нет связи с сервером', 'No server connection'],
    loadError: ['Не удалось загрузить графики', 'Error getting Analytics charts'],
    general: ['Общие', 'General'],
  },
});
