import type { Words } from '../../Words';

export const noData: Words = {
  noData: {
    title: ['Ошибка загрузки проектов', 'Error loading projects'],
    msg: [
      'Похоже, вы отключены от сети. Проверьте подключение к интернету',
      'Looks like you are disconnected from the network. Check your internet connection',
    ],
    btn: ['Проверить подключение', 'Check connection'],
    sync: [
      'Вероятно, данные для работы в офлайне не успели синхронизироваться. Необходимо подключиться к сети и дождаться завершения синхронизации.',
      'Probably, the data for working offline did not have time to sync. You need to connect to the network and wait for the sync to complete.',
    ],
  },
};
