import { defineNamespace } from '~/i18n/defineNamespace';

export const VIEW_LIST_TRANSLATOR_NAMESPACE = 'viewList';

export const words = defineNamespace(VIEW_LIST_TRANSLATOR_NAMESPACE, {
  title: ['Список представлений', 'Views'],
  empty: ['Представлений нет', 'There are no views'],
  notDeleted: [
    'Записи, которые нельзя удалить, остались в списке и отмечены',
    'The entries that cannot be deleted are still in the list, and ticked',
  ],
  selected: [
    'Выбрано записей: {{count}}. Остальные не выбраны',
    'Selected entries: {{count}}. The others are not selected',
  ],
  unavailable: ['Представление недоступно', 'This view is not available'],
});
