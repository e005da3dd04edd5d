import type { Words } from '../Words';

export const app: Words = {
  docTitle: [
    'Тарнелл - мобильное решение для оперативного контроля строительства',
    'Tarnell - a mobile solution for construction management',
  ],
  title: ['Тарнелл', 'Tarnell'],
  pushTitle: ['Выкс Тарнелл', 'Tarnell'],
  error: ['Ошибка', 'Error'],
  loading: {
    title: ['Загрузка...', 'Loading...'],
    error: ['Ошибка загрузки', 'Loading error'],
    loadMore: ['Показать еще...', 'Show more...'],
  },
  inputFieldDefault: ['Сохранить', 'Save'],
  closeBack: ['Закрыть приложение?', 'Close the app?'],
  'upgrade-message': [
    'Вышла новая версия Тарнелл.<br>Для корректной работы <a href="%s" target="_system" rel="noopener noreferrer">обновите приложение</a>. Ваша команда Тарнелл.',
    'New version of Tarnell is released.<br>Please <a href="%s" target="_system" rel="noopener noreferrer">update your application</a> for proper operation. Your Tarnell team.',
  ],
  'new-version': [
    'Вышла новая версия приложения. Загрузить её? Несохранённые изменения будут потеряны.',
    'There is a new version of the app. Load it now? Unsaved changes will be lost.',
  ],
  'need-update': [
    'Эта версия Тарнелл устарела. Обновите приложение, чтобы продолжить работу.',
    'This version of Tarnell is out of date. Update the app to go on working.',
  ],
};
