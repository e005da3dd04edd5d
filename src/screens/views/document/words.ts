import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'model.empty': ['В модели нет ничего, что можно показать', 'There is nothing to show in this model'],
  'model.incomplete': [
    'Файл модели обрывается, показана только его часть',
    'The file of the model breaks off, so only a part is shown',
  ],
});
