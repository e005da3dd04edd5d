import { defineWords } from '~/i18n/defineWords';

export const words = defineWords({
  'empty.worksHint': [
    'Разделите объект на корпуса, этажи или виды работ: нажмите «Добавить»',
    'Divide the site into buildings, floors or trades: click "ADD NEW"',
  ],
  'empty.worksFiltered': ['Под условия фильтра ничего не подходит', 'Nothing matches the filters'],
});
