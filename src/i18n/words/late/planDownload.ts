import type { Words } from '../../Words';

export const planDownload: Words = {
  'project.all-psd': {
    title: ['Документы на устройство', 'Documents for the device'],
    filters: ['Фильтр', 'Filter'],
    all: ['Все', 'All'],
    onDevice: ['На устройстве', 'On the device'],
    onCloud: ['Не скачаны', 'Not downloaded'],
    download: ['Скачать', 'Download'],
    selectAll: ['Выбрать все', 'Select all'],
    empty: ['Здесь нет документов', 'There are no documents here'],
    state: {
      error: ['Не удалось скачать', 'The download has failed'],
      inQueue: ['Ждёт очереди', 'Waiting'],
      downloading: ['Скачивается', 'Downloading'],
      onDevice: ['На устройстве', 'On the device'],
    },
  },
  planBgLoader: { nothingIsChosen: ['Не выбрано ни одного документа', 'No document is chosen'] },
  'plan-chunks': {
    'cannot-create-folder': [
      'На устройстве не удалось создать папку для чертежей',
      'The folder for plans could not be created on the device',
    ],
  },
  'commands-chunks': {
    'cannot-create-folder': [
      'На устройстве не удалось создать папку для изменений чертежей',
      'The folder for changes of plans could not be created on the device',
    ],
  },
};
