import type { Words } from '../Words';

export const commandQueue: Words = {
  commandQueue: {
    refused: ['Сервер не принял изменение. %s', 'The server did not accept a change. %s'],
    refusedItem: ['Не сохранено: «%s». %s', 'Not saved: “%s”. %s'],
    decided: [
      'Ваш статус не сохранён: «%s» тем временем получил другой',
      'Your status of “%s” was not saved: somebody else has set another one meanwhile',
    ],
    deleted: ['Элемент удалён', 'The item has been deleted'],
    placeArchived: ['Не перемещено: новое место в архиве', 'Not moved: the new place has been archived'],
    storageFull: [
      'Не сохранено: в хранилище браузера нет места',
      'Not saved: there is no room left in the browser storage',
    ],
    phoneFull: ['Не сохранено: в памяти телефона нет места', 'Not saved: there is no room left on the phone'],
  },
};
