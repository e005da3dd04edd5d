import type { Words } from '../Words';

export const cache: Words = {
  cache: {
    dataCorrupted: [
      'Часть данных на устройстве повреждена. Они загрузятся заново, как только будет связь',
      'Some of the data on the device is damaged. It will be loaded again as soon as there is a connection',
    ],
    quLoadError: ['Не удалось загрузить проекты', 'The projects could not be loaded'],
  },
};
