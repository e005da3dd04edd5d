import type { Words } from '../../Words';

export const projectPopups: Words = {
  'project.remarks.createDialog': {
    t: ['Новое замечание', 'New issue'],
    def: ['Создать вручную', 'Create manually'],
    fromExist: ['Создать из существующего', 'Create from an existing'],
  },
  selectUsers: {
    title: ['Выбор пользователей', 'Select users'],
    placeholder: ['Введите имя или эл. почту для приглашения', 'Enter user name or email to invite'],
    invite: ['Пригласить', 'Invite'],
    exist: ['Пользователь уже в списке', 'User is already in list'],
  },
};
