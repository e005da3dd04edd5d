import { isWithin } from './ItemStore.ts';

export type Query = Record<string, string[]>;
export type Condition<T> = (item: T, wanted: string) => boolean;

interface Selectable {
  id: string;
  ancestry?: string;
}

/** Parameters that shape the answer instead of choosing items. */
const SHAPE = new Set(['limit', 'offset', 'sort', 'includeArchived', 'withNumericOrdering', 'field', 'order']);

const tests: Record<string, (value: unknown, wanted: string) => boolean> = {
  gt: (value, wanted) => value != null && Number(value) > Number(wanted),
  gte: (value, wanted) => value != null && Number(value) >= Number(wanted),
  lt: (value, wanted) => value != null && Number(value) < Number(wanted),
  lte: (value, wanted) => value != null && Number(value) <= Number(wanted),
  eq: isAnyOf,
  in: isAnyOf,
  contains: (value, wanted) => isAnyOf(value, wanted) || containsText(value, wanted),
};

interface Options<T> {
  /** Texts match by what they contain. */
  byText?: boolean;
  /** Conditions of the type beside its fields. */
  special?: Record<string, Condition<T>>;
}

/** The items that fulfil the conditions of a query string. */
export function selectItems<T extends Selectable>(
  items: T[],
  query: Query,
  { byText, special = {} }: Options<T> = {},
): T[] {
  const conditions = Object.entries(query)
    .filter(([name]) => !SHAPE.has(name))
    .map(([name, values]): [Condition<T>, string] => [special[name] ?? conditionOn(name, byText), values.at(-1)!]);
  return items.filter((item) => conditions.every(([test, wanted]) => test(item, wanted)));
}

function conditionOn(name: string, byText = false): Condition<Selectable> {
  if (name === 'ids') return ({ id }, wanted) => wanted.split(',').includes(id);
  if (name === 'parentPath') return ({ ancestry }, wanted) => isWithin(ancestry, wanted);
  // A search finds what lies anywhere below a place, a list only what lies directly in it.
  if (name === 'ancestry' && byText) return ({ ancestry }, wanted) => isWithin(ancestry, wanted);
  const [field = name, operator = byText ? 'contains' : 'eq'] = name.split('.');
  const test = tests[operator] ?? isAnyOf;
  return (item, wanted) => test((item as unknown as Record<string, unknown>)[field], wanted);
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
