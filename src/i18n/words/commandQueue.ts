import type { Words } from '../Words';

export const commandQueue: Words = {
  commandQueue: {
    refused: ['Сервер не принял изменение. %s', 'The server did not accept a change. %s'],
    refusedItem: ['Не сохранено: «%s». %s', 'Not saved: “%s”. %s'],
    replaced: [
      'Пока не было связи, «%s» изменили. Не сохранено:<br>%s',
      '“%s” was changed while you were offline. Not saved:<br>%s',
    ],
    replacedChoice: [
      'Пока не было связи, «%s» изменили. Не сохранено: %s',
      '“%s” was changed while you were offline. Not saved: %s',
    ],
    replaces: [
      'Пока не было связи, в «%s» ввели другое. Теперь там ваше, а было:<br>%s',
      'Something else was entered in “%s” while you were offline. Yours has replaced it:<br>%s',
    ],
    overruled: [
      'Пока не было связи, в «%s» выбрали другое: %s. Теперь действует ваш выбор, сверьтесь с коллегами',
      'Something else was chosen in “%s” while you were offline: %s. Your own choice now applies, check with your colleagues',
    ],
    moved: [
      'Пока не было связи, «%s» перенесли на %s. Теперь действует ваше изменение: сверьтесь с коллегами',
      '“%s” was moved to %s while you were offline. Your own change now applies instead: check with your colleagues',
    ],
    timeRemoved: [
      'Пока не было связи, у «%s» убрали время. Теперь действует ваше: сверьтесь с коллегами',
      'The time of “%s” was removed while you were offline. Yours now applies: check with your colleagues',
    ],
    decided: [
      'Пока не было связи, у «%s» сменили статус. Ваши изменения внесены: сверьтесь с коллегами',
      'The status of “%s” was changed while you were offline. Your changes have been made: check with your colleagues',
    ],
    closed: [
      'Пока не было связи, «%s» закрыли для изменений. Ваши всё же внесены: сверьтесь с коллегами',
      '“%s” was closed to changes while you were offline. Yours have been made all the same: check with your colleagues',
    ],
    archived: [
      'Ваши изменения попали в архив: «%s» тем временем отправили туда',
      'Your changes went into the archive: “%s” was archived meanwhile',
    ],
    fields: {
      status: ['Статус', 'Status'],
      title: ['Название', 'Name'],
      description: ['Описание', 'Description'],
      proposal: ['Предложение по устранению', 'Proposed remedy'],
      location: ['Местоположение', 'Location'],
      answers: ['Ответы', 'Answers'],
      dueDate: ['Срок устранения', 'Due date'],
      reportDate: ['Дата предписания', 'Order date'],
      owner: ['Ответственный', 'Responsible'],
      assignUsers: ['Исполнитель', 'Contractor'],
    },
    deleted: ['Элемент удалён', 'The item has been deleted'],
    notDeleted: ['Не удалено: тем временем это изменили', 'Not deleted: it was changed meanwhile'],
    placeArchived: ['Не перемещено: «%s». Новое место в архиве', 'Not moved: “%s”. The new place has been archived'],
    storageFull: [
      'Не сохранено: в хранилище браузера нет места',
      'Not saved: there is no room left in the browser storage',
    ],
    phoneFull: ['Не сохранено: в памяти телефона нет места', 'Not saved: there is no room left on the phone'],
  },
};
