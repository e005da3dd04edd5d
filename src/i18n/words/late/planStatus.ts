import type { Words } from '../../Words';

export const planStatus: Words = {
  planStatus: {
    normal: ['', ''],
    create: ['Идет конвертация...', 'Converting plan...'],
    update: ['Идет конвертация...', 'Converting plan...'],
    error: ['Ошибка конвертации', 'Converting error'],
    tooManySheets: ['Превышено допустимое количество страниц', 'Exceeded the allowed number of pages'],
  },
};
