import type { Words } from '../Words';

export const system: Words = {
  system: {
    errorHttpParse: ['Ошибка при получении данных с сервера', 'Error receiving data from the server'],
    checkServConn: ['Проверьте соединение с сервером', 'Check server connection'],
    timeoutServConn: ['Превышено время ожидания ответа сервера', 'Connection to server timed out'],
    mayBeCreated: [
      'Сервер не ответил вовремя, но мог выполнить запрос. Проверьте результат, прежде чем повторять',
      'The server did not answer in time, but may have done what you asked. Check before you try again',
    ],
    forbiddenError: ['У вас нет доступа', "You don't have access"],
    textCut: [
      'Поле вмещает %s знаков, конец текста не вошёл',
      'The field holds %s characters. The end of the text was left out',
    ],
    searching: ['Поиск...', 'Searching...'],
    searchNoResult: ['По вашему запросу ничего не найдено', 'There are no results for your search'],
    notInstalledAniVirus: [
      'Мы заботимся о безопасности и сохранности ваших данных. К сожалению, на вашем устройстве не обнаружен доверенный антивирус.',
      'We care about your data safety and security. Unfortunately, no trusted antivirus is found on your device',
    ],
    installAntivirus: ['Для продолжения работы необходимо установить антивирус', 'To continue, install an antivirus'],
  },
  serverEmulate: {
    notSupport: [
      'Клиент работает в ДЕМО режиме, часть функционала недоступна',
      'App is working in DEMO mode, some features are not available',
    ],
  },
  database: {
    corruptedMsg: [
      'Локальная база данных работает нестабильно. Приложение будет работать только при подключении к сети. Сообщите об этом в техническую поддержку.',
      'The local database is unstable. The app will only work while connected to the network. Please tell technical support.',
    ],
  },
};
