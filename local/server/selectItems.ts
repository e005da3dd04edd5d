import type { Item } from './Item.ts';
import { isWithin } from './ItemStore.ts';

type Query = Record<string, string[]>;
type Condition = (item: Item) => boolean;

const NOT_CONDITIONS = [
  'limit',
  'offset',
  'sort',
  'includeArchived',
  'withNumericOrdering',
  'field',
  'order',
  'search',
];

const compare: Record<string, (value: unknown, wanted: string) => boolean> = {
  gt: (value, wanted) => value != null && Number(value) > Number(wanted),
  gte: (value, wanted) => value != null && Number(value) >= Number(wanted),
  lt: (value, wanted) => value != null && Number(value) < Number(wanted),
  lte: (value, wanted) => value != null && Number(value) <= Number(wanted),
  eq: isAnyOf,
  in: isAnyOf,
  contains: (value, wanted) => isAnyOf(value, wanted) || containsText(value, wanted),
};

/** The items that fulfil the conditions of a query string. With `byText` texts match by what they contain. */
export function selectItems(items: Item[], query: Query, byText = false): Item[] {
  const conditions = Object.entries(query)
    .filter(([name]) => !NOT_CONDITIONS.includes(name))
    .map(([name, values]) => toCondition(name, values.at(-1)!, byText));
  return items.filter((item) => conditions.every((fulfils) => fulfils(item)));
}

function toCondition(name: string, wanted: string, byText: boolean): Condition {
  if (name === 'ids') {
    const ids = new Set(wanted.split(','));
    return ({ id }) => ids.has(id);
  }
  if (name === 'parentPath') return ({ ancestry }) => isWithin(ancestry, wanted);
  const [field = name, operator = byText && name !== 'ancestry' ? 'contains' : 'eq'] = name.split('.');
  const test = compare[operator] ?? isAnyOf;
  return (item) => test(item[field], wanted);
}

/** Lists arrive joined by commas, so a text that holds commas is tried as a whole too. */
function isAnyOf(value: unknown, wanted: string): boolean {
  if (Array.isArray(value)) return value.some((each) => isAnyOf(each, wanted));
  const text = value == null ? '' : `${value as string | number | boolean}`;
  return text === wanted || (text !== '' && wanted.split(',').includes(text));
}

function containsText(value: unknown, wanted: string): boolean {
  return typeof value === 'string' && value.toLowerCase().includes(wanted.toLowerCase());
}
