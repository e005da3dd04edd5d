import type { Words } from '../Words';

/** The accessible names of icon-only buttons. */
export const controls: Words = {
  controls: {
    menu: ['Меню', 'Menu'],
    back: ['Назад', 'Back'],
    close: ['Закрыть', 'Close'],
    previous: ['Предыдущее', 'Previous'],
    next: ['Следующее', 'Next'],
    search: ['Поиск', 'Search'],
    clear: ['Очистить', 'Clear'],
    add: ['Добавить', 'Add'],
    remove: ['Убрать', 'Remove'],
    select: ['Выбрать', 'Select'],
    selectAll: ['Выбрать все', 'Select all'],
    favorite: ['В избранное', 'Favourite'],
    important: ['Важное', 'Important'],
    dashboard: ['Панель показателей', 'Dashboard'],
    reload: ['Обновить', 'Reload'],
    calendar: ['Выбрать дату', 'Choose a date'],
    showMore: ['Показать ещё', 'Show more'],
  },
};
