import type { Words } from '../../Words';

export const participants: Words = {
  'project.ic': {
    t: ['Участники', 'Members'],
    add: ['Добавить', 'Add'],
    assign: ['Назначить', 'Assign'],
    appointedAsAbove: ['с уровня выше', 'appointed as above'],
    info: ['О компании', 'Company information'],
    fold: ['Сотрудники компании', "The company's people"],
  },
  'project.access.no-assign': ['У вас нет прав на назначение роли', "You don't have permission to assign to role"],
  'empty.ic': [
    'Здесь пока никого нет. Нажмите «Добавить», чтобы назначить пользователя',
    'You have no appointed users yet. Click "ADD" to appoint a new user',
  ],
  organization: {
    loads: {
      orgs: ['Загрузка компаний...', 'Loading companies...'],
      users: ['Загрузка пользователей...', 'Loading users...'],
    },
    assign: {
      title: ['Выберите компанию', 'Select company'],
      assignUsers: ['Назначение пользователей', 'Assign users'],
      orgSelectTitle: [
        'Выберите компанию из списка или воспользуйтесь поиском',
        'Select companies from list, or use the search function',
      ],
      userSelectTitle: [
        'Выберите пользователей из списка или воспользуйтесь поиском',
        'Select users from list, or use the search function',
      ],
      searchPlacehold: ['Начните вводить текст для поиска', 'Start typing to search'],
    },
    details: {
      title: ['Информация о компании', 'Company information'],
      name: ['Название', 'Name'],
      legalName: ['Полное название', 'Legal Name'],
      description: ['Описание', 'Description'],
      code: ['Код', 'Code'],
      legalAddress: ['Юр. Адрес', 'Registered Address'],
      streetAddress: ['Факт. Адрес', 'Correspondence address'],
      inn: ['ИНН/КПП', 'Tax Id'],
      currentAcc: ['Р/С', 'Current account'],
      bic: ['БИК', 'BIC'],
      corrAcc: ['К/С', 'Correspondent account'],
    },
  },
};
