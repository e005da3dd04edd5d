import { expect, test } from 'vitest';
import { ObjectSearch } from './ObjectSearch';

const item = {
  name: 'Блок  А',
  number: 42,
  note: null,
  foreman: 'Артём Королев',
  axes: 'ЖК «Речной», оси 1–12, O’Neill',
  /** The first grade is written in Latin letters, the second in Cyrillic ones. */
  materials: 'Бетон B25, раствор М150',
  person: 'Белый\u00A0И.\u202FИ.'.normalize('NFD'),
};

test.each([
  ['блок', ['name'], true],
  ['блок а', ['name'], true],
  ['Блок \t а', ['name'], true],
  [' 42 ', ['name', 'number'], true],
  ['null', ['note'], false],
  ['блок', ['number'], false],
  ['', ['note'], true],
  ['белый И. И.', ['person'], true],
  ['артем', ['foreman'], true],
  ['Королёв', ['foreman'], true],
  ['жк "речной", оси 1-12', ['axes'], true],
  ["o'neill", ['axes'], true],
  ['бетон в25', ['materials'], true],
  ['m150', ['materials'], true],
])('"%s" in %j: %s', (text, fields, isFound) => {
  expect(ObjectSearch.searchInObjectFieldsData(item, fields, text)).toBe(isFound);
});
