import type { Words } from '../../Words';

export const selectUser: Words = {
  'select-user': {
    userNamePlaceholder: ['Введите имя пользователя', 'Enter a user name'],
  },
};
