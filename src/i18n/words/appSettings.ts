import type { Words } from '../Words';

/** Not among the late words: a logout may fail, and show its notice, before those have loaded. */
export const appSettings: Words = {
  'app-settings': {
    title: ['Настройки', 'Settings'],
    notify: {
      'title-transport': ['Способ уведомления', 'Notification type'],
      push: ['Push', 'Push'],
      email: ['Эл. почта', 'Email'],
      'title-type': ['Получать уведомления', 'Receive notifications'],
      'all-notify': ['Все', 'All'],
      'important-only': ['Важные', 'Important'],
      'important-only-description': ['при смене статуса или назначении мне', 'on state changed or assigned to me'],
      welcomeNotificationMsg: ['Push-уведомления включены', 'Push notifications enabled'],
    },
    additional: {
      title: ['Дополнительные настройки', 'Additional settings'],
      restoreMode: ['Режим восстановления', 'Restore mode'],
      geolocation: ['Геолокация', 'Geolocation'],
    },
    photo: {
      title: ['Камера. Размер фото', 'Camera. Photo size'],
      original: ['Исходный', 'Original'],
      minimum: ['Оптимальный для предписания', 'Optimal for precept'],
    },
    'title-language': ['Язык интерфейса', 'Interface language'],
    'title-other': ['Прочее', 'Other'],
    'purge-cache': ['Перезагрузить данные', 'Reload data'],
    reloadData: ['Перезагрузить данные?', 'Do you want to reload the data?'],
    'cache-purge-error': ['Ошибка при очистке кэша', 'Error clearing cache'],
    'send-data': ['Отправить данные в техподдержку', 'Send data to technical support'],
    sendData: [
      'Отправить несохранённые изменения в техподдержку?',
      'Do you want to send the unsaved changes to technical support?',
    ],
    noDataToSend: ['Нет данных для отправки', 'There is no data to send'],
    successSendData: ['Данные отправлены', 'The data has been sent'],
    logout: ['Выйти', 'Log out'],
    logoutConfirm: ['Выйти из учётной записи?', 'Do you want to log out?'],
    logoutConfirmDropCache: [
      'Выйти из учётной записи? Данные для работы без сети будут удалены с устройства.',
      'Do you want to log out? Offline data will be removed from the device.',
    ],
    logoutConfirmUnsent: [
      'Не всё отправлено на сервер. Если выйти сейчас, неотправленные изменения и файлы будут потеряны. Выйти?',
      'Not everything has been sent to the server. If you log out now, unsent changes and files will be lost. Do you want to log out?',
    ],
    logoutConfirmDrafts: [
      'Не закончен комментарий, замечание или форма, или не закрыто уведомление. Если выйти сейчас, текст пропадёт. Выйти?',
      'A comment, an issue or a form is not finished, or a notice not closed. If you log out now, the text will be lost. Do you want to log out?',
    ],
    importUsers: ['Импортировать список пользователей', 'Import users list'],
    'wait-upload': ['Дождитесь окончания загрузки', 'Please wait until the upload is over'],
    'import-done': ['Пользователи добавлены', 'Users added'],
  },
};
