import type { Words } from '../../Words';

export const pickers: Words = {
  datePicker: {
    error: {
      dateFormatError: ['Неверная дата', 'Invalid date'],
      currentFormatError: ['Введите дату в формате ДД.ММ.ГГГГ', 'Enter the date as DD.MM.YYYY'],
      dateRangeError: ['Окончание раньше начала', 'The end is before the start'],
      maxDateError: ['Слишком поздняя дата', 'The date is too late'],
      minDateError: ['Слишком ранняя дата', 'The date is too early'],
    },
  },
  'date-range-select': {
    apply: ['Применить', 'Apply'],
    cancel: ['Отменить', 'Cancel'],
    toolbarTitle: ['Выберите период', 'Select period'],
  },
};
