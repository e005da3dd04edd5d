import type { Words } from '../Words';

export const dialogs: Words = {
  dialog: { title: ['Подтверждение', 'Confirmation'] },
  confirm: {
    yes: ['Да', 'Yes'],
    no: ['Нет', 'No'],
    understand: ['Понятно', 'OK'],
  },
  prompt: {
    add: ['Добавить', 'Add'],
    cancel: ['Отмена', 'Cancel'],
  },
  footer: {
    done: ['Применить', 'Apply'],
    cancel: ['Отменить', 'Cancel'],
    clear: ['Очистить', 'Clear'],
  },
};
