import { defineNamespace } from '~/i18n/defineNamespace';

export const CHECKLISTS_TRANSLATOR_NAMESPACE = 'checklists';

export const words = defineNamespace(CHECKLISTS_TRANSLATOR_NAMESPACE, {
  checklist: {
    create: ['Создание чеклиста', 'Add checklist'],
    createButton: ['Создать', 'Create'],
    // All other answers have been saved.
    confirmCloseUnfinished: [
      'Закрыть чеклист? Текст в выделенном поле не сохранится.',
      'Close the checklist? The text in the marked field will not be saved.',
    ],
  },
  updatingAlert: [
    'Изменения могут не сохраниться. Вы хотите покинуть страницу?',
    'Changes may not be saved. Do you want to leave the page?',
  ],
  noTypes: ['Чеклистов пока нет', 'There are no checklists yet'],
  noInstances: ['Пока ничего не заполнено', 'Nothing has been filled in yet'],
});
