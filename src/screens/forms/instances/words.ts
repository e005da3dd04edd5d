import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'forms.noTypes': ['Форм пока нет', 'There are no forms yet'],
  'forms.deleted': ['Форма удалена', 'The form has been deleted'],
  'forms.noInstances': ['Пока ничего не заполнено', 'Nothing has been filled in yet'],
});
