import type { Words } from '../../Words';

/** The pages and panes on which the older screens ask for a value. */
export const olderPickers: Words = {
  'select-date': ['Выберите дату', 'Select date'],
  'select-time': ['Выберите время', 'Select time'],
  'select-week': ['Выберите день недели', 'Select day of the week'],
  'select-category': { noCategories: ['Без категории', 'No category'] },
  'selections.category': { searchPlaceholder: ['Найти категорию', 'Find a category'] },
  'attachments.filter.format-img': ['Фотографии', 'Photos'],
  'attachments.filter.format-docs': ['Документы', 'Documents'],
  calendar: {
    hours: ['Часы', 'Hours'],
    mins: ['Минуты', 'Minutes'],
    monthBack: ['Предыдущий месяц', 'Previous month'],
    monthNext: ['Следующий месяц', 'Next month'],
    yearBack: ['Предыдущий год', 'Previous year'],
    yearNext: ['Следующий год', 'Next year'],
  },
  'remTask.types': {
    notification: ['Уведомление', 'Notification'],
    prescription: ['Предписание', 'Prescription'],
    memorandum: ['Служебная записка', 'Memorandum'],
    task: ['Задача', 'Issue'],
    report: ['Отчет', 'Report'],
    notificationPim: ['Уведомление ПИМ', 'PIM Notification'],
    prescriptionPim: ['Предписание ПИМ', 'PIM Prescription'],
    memorandumPim: ['Служебная записка ПИМ', 'PIM Memorandum'],
    reportPim: ['Отчет ПИМ', 'PIM Report'],
  },
};
