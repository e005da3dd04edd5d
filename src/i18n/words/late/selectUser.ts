import type { Words } from '../../Words';

export const selectUser: Words = {
  'select-user': {
    title: ['Выбор пользователя', 'Select a user'],
    loading: ['Загрузка...', 'Loading...'],
    clear: ['Очистить', 'Clear'],
    userNamePlaceholder: ['Введите имя пользователя', 'Enter a user name'],
    noMember: [
      'Никого не найдено среди участников, чья роль это допускает',
      'Nobody found among the members whose role allows it',
    ],
  },
};
