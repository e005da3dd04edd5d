import type { Words } from '../Words';

export const cache: Words = {
  cache: {
    dataCorrupted: [
      'Часть данных на устройстве повреждена. Если чего-то не хватает, загрузите данные заново в настройках',
      'Some of the data on the device is damaged. If anything is missing, reload the data in the settings',
    ],
    quLoadError: ['Не удалось загрузить проекты', 'The projects could not be loaded'],
  },
};
