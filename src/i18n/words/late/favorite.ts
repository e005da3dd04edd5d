import type { Words } from '../../Words';

export const favorite: Words = {
  favorite: {
    title: ['Избранное', 'Favorites'],
    remove: ['Убрать из избранного', 'Remove from favorites'],
    projects: ['Проекты', 'Projects'],
    psd: ['Документация', 'Docs'],
    remarks: ['Замечания', 'Issues'],
    works: ['Элементы структуры', 'Structure elements'],
    empty: [
      'Здесь появятся проекты, документы и замечания, которые вы отметите звездой',
      'Projects, documents and issues that you mark with a star appear here',
    ],
  },
};
