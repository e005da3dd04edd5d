import { defineNamespace } from '~/i18n/defineNamespace';

export const FORMINSTANCE_TRANSLATOR_NAMESPACE = 'formInstance';

/** Shared by all dialogs in which a form is filled in. */
export const words = defineNamespace(FORMINSTANCE_TRANSLATOR_NAMESPACE, {
  formInstance: {
    create: ['Создание экземпляра формы', 'Add form instance'],
    createButton: ['Создать', 'Create'],
    enterTitle: ['Введите название', 'Enter title'],
    title: ['Название', 'Title'],
    canNotUpdate: ['Вы не можете изменять форму', 'You cannot change the form'],
    updateError: ['Не удалось обновить форму', 'Failed to update form'],
    createError: ['Не удалось создать форму', 'Failed to create form'],
    restored: [
      'Форма закрылась до сохранения. Ваши изменения снова здесь.',
      'The form had closed before you saved. Your changes are here again.',
    ],
    restoredWithoutFiles: [
      'Форма закрылась до сохранения. Ваши изменения снова здесь, но файлы, которые ещё отправлялись, могли пропасть.',
      'The form had closed before you saved. Your changes are here again, but files that were still being sent may be missing.',
    ],
    notRestored: [
      'Не сохранено: «{{name}}» тем временем изменили. Вы ввели:',
      'Not saved: “{{name}}” has been changed meanwhile. You entered:',
    ],
    replaces: [
      'Пока вы заполняли «{{name}}», там сохранили другое. Ваше его заменит:',
      'Something else was saved in “{{name}}” while you were filling it in. Yours will replace it:',
    ],
  },
  updatingAlert: [
    'Изменения могут не сохраниться. Вы хотите покинуть страницу?',
    'Changes may not be saved. Do you want to leave the page?',
  ],
});
