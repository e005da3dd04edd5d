import { Hono } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Env } from '../../Env.ts';
import { Refusal } from '../../http/Refusal.ts';
import { type Collection, dictionaries, type DictionaryValue } from '../../sample/dictionaries.ts';
import type { Query } from '../../state/selectItems.ts';
import { shapeList } from '../../state/shapeList.ts';
import type { Space } from '../../state/Space.ts';
import { Topic } from '../../Topic.ts';

type Condition = (value: unknown, wanted: string) => boolean;

const CONDITIONS: Readonly<Record<string, Condition>> = {
  _eq: (value, wanted) => String(value) === wanted,
  _null: (value, wanted) => (value === null) === (wanted === 'true'),
  _in: (value, wanted) => wanted.split(',').includes(String(value)),
};

/** Reads "filter[parent_id][_eq]" and the like. */
function conditionOf([name, [wanted = '']]: [string, string[]]): (value: DictionaryValue) => boolean {
  const [, field, operator] = /^filter\[(\w+)\]\[(\w+)\]$/.exec(name) ?? [];
  const test = operator && CONDITIONS[operator];
  if (!field || !test) throw Refusal.badRequest(`Unknown filter ${name}`);
  return (value) => test(value[field], wanted);
}

/** The content store sorts by "name,-code", and finds a text in any field. */
function findValues(values: readonly DictionaryValue[], { search, sort, ...query }: Query): DictionaryValue[] {
  const filters = Object.entries(query).filter(([name]) => name.startsWith('filter['));
  const conditions = filters.map(conditionOf);
  const text = search?.[0]?.toLowerCase();
  const isFound = (value: DictionaryValue) =>
    !text || Object.values(value).some((each) => typeof each === 'string' && each.toLowerCase().includes(text));
  const sorts = sort?.[0]?.split(',') ?? [];
  const found = values.filter((value) => conditions.every((test) => test(value)) && isFound(value));
  const order = sorts.map((field) => (field.startsWith('-') ? `${field.slice(1)}:cba` : `${field}:abc`));
  return shapeList(found, { ...query, sort: order });
}

function collectionOf(space: Space, name: string): Collection {
  const found = space.items.get(ObjectType.DICTIONARY, name);
  if (!found) throw Refusal.forbidden();
  return found as Collection;
}

/** The content store that the platform server relays. It announces no changes. */
const routes = new Hono<Env>()
  .get('/collections', (c) => {
    const all = c.var.space.items.ofType(ObjectType.DICTIONARY) as Collection[];
    return c.json({ data: all.map(({ id, meta }) => ({ collection: id, meta })) });
  })
  .get('/items/:name', (c) => {
    const { values } = collectionOf(c.var.space, c.req.param('name'));
    return c.json({ data: findValues(values, c.req.queries()) });
  })
  .get('/items/:name/:id', (c) => {
    const { values } = collectionOf(c.var.space, c.req.param('name'));
    const data = values.find(({ id }) => id === c.req.param('id'));
    if (!data) throw Refusal.missing();
    return c.json({ data });
  });

export const dictionary = new Topic({ platform: { '/references': routes }, sample: () => ({ items: dictionaries }) });
