import type { Words } from '../../Words';

export const search: Words = {
  search: {
    popupTitle: ['Поиск', 'Search'],
    'input-placeholder': ['Введите текст для поиска', 'Start typing to search...'],
  },
  'search-projects': {
    title: ['Структура', 'Structure'],
    seeAll: ['Помотреть все элементы структуры', 'See all Structure elements'],
    seeAllSub: ['Еще %d ', 'See %d more '],
    seeAllSubDetailed: ['Еще %d из %t', 'See %d of %t'],
    showedItemsCounter: ['Найдено %t. Показано %ds.', 'Showing %d of %t'],
    numbers: {
      nom: ['элемент', 'Structure element'],
      gen: ['элемента', 'Structure elements'],
      plu: ['элементов', 'Structure elements'],
    },
    empty: ['У вас пока нет элементов структуры', 'You have no structure elements yet'],
    errorGetList: ['Ошибка при поиске элементов структуры', 'Error on search structure elements'],
  },
};
