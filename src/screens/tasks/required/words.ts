import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'edit-task.forceCheck': {
    categoryIds: ['Выберите категорию замечания', 'Choose a category for the issue'],
    assignUsers: ['Назначьте исполнителя', 'Choose a contractor'],
    dueDate: ['Укажите срок устранения', 'Set a due date'],
  },
});
