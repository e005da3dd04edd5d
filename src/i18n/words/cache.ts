import type { Words } from '../Words';

export const cache: Words = {
  cache: {
    quLoadError: ['Не удалось загрузить проекты', 'The projects could not be loaded'],
  },
};
