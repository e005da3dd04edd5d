import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { Sort } from '~/data/core/specification/Sort';
import { DatabaseBuilder } from '~/data/local-db/DatabaseBuilder';
import { DatabaseMarksClass } from '~/data/local-db/DatabaseMarks';
import { EntityTableDefinition } from '~/data/local-db/EntityTableDefinition';
import { RecordingRestService } from '~/data/rest/RecordingRestService.testing';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { DictionaryEvents } from '~/vocabulary/events/entities/DictionaryEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Faults } from '../../../local/phone/Faults';
import { LocalDatabase } from '../../../local/phone/LocalDatabase';
import { Dictionary, type DictionaryValue } from './Dictionary';
import { DictionaryContextClass } from './DictionaryContextClass';

const LOST = { code: 1000, message: 'Network Error' };

let collections: { collection: string; meta?: object | null }[] = [];
let items: Record<string, DictionaryValue[] | undefined> = {};
let isOffline = false;

/** The content store: a collection without values refuses its items. */
function answer(request: string): unknown {
  if (isOffline) throw LOST;
  if (request.includes('/collections')) return { data: collections };
  const values = items[/items\/(\w+)/.exec(request)![1]!];
  if (!values) throw { status: 403, message: 'No' };
  return { data: values };
}

const visible = (collection: string, note = collection) => ({ collection, meta: { note, template: '${name}' } });
const namesIn = (values: readonly { name?: string }[]) => values.map(({ name }) => name);

async function makePhone() {
  const bus = new EventBus('dictionaries');
  const plugin = new LocalDatabase(crypto.randomUUID(), new Faults());
  const table = new EntityTableDefinition(ObjectType.DICTIONARY, Dictionary.fields);
  const database = new DatabaseBuilder()
    .addTable(table)
    .build({ plugin, bus, marks: new DatabaseMarksClass(() => plugin) });
  await database.init();
  const rest = new RecordingRestService(answer);
  const context = new DictionaryContextClass({ restService: rest, database, bus });
  return { bus, database, rest, context, query: context.query() };
}

beforeEach(() => {
  isOffline = false;
  collections = [visible('places', 'Places'), visible('units')];
  items = {
    places: [
      { id: 'h', name: 'House', parent_id: null, isFolder: true },
      { id: 'b', name: 'Basement', parent_id: 'h' },
      { id: 'a', name: 'Attic "old"', parent_id: 'h' },
    ],
    units: [
      { id: 1, name: 'kg' },
      { id: 2, name: 'gram', parent_id: 1 },
    ],
  };
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(OnlineCheck, 'isOnline').mockImplementation(() => !isOffline);
});
afterEach(() => vi.restoreAllMocks());

test('a browser asks the content store for exactly what is wanted', async () => {
  collections.push(
    { collection: 'secret', meta: { hidden: true } },
    { collection: 'internal', meta: { system: true } },
  );
  items.internal = [];
  const rest = new RecordingRestService(answer);
  const query = new DictionaryContextClass({ restService: rest, bus: new EventBus('browser') }).query();

  const found = await query.getDictionariesByIds(['internal', 'secret', 'places']);
  expect(found.map(({ id, name, values }) => [id, name, values])).toEqual([
    ['places', 'Places', undefined],
    ['internal', undefined, undefined],
  ]);
  await query.getDictionariesByIds([]);
  await query.getDictionaryValuesByIds('places', []);
  await query.getDictionaryValuesByIds('places', ['a', 'b']);
  await query.getDictionaryValuesByType('places', { parentId: null, pagination: { limit: 20, offset: 20 } });
  await query.getDictionaryValuesByType('places', {
    parentId: 'h',
    search: 'att',
    sort: [Sort.dsc('name'), Sort.asc('id')],
  });
  expect(rest.requests).toEqual([
    'GET /references/collections?limit=-1',
    'GET /references/items/places?filter[id][_in]=a,b&limit=-1',
    'GET /references/items/places?filter[parent_id][_null]=true&limit=20&offset=20',
    'GET /references/items/places?filter[parent_id][_eq]=h&search=att&sort=-name,id&limit=-1',
  ]);
  isOffline = true;
  await expect(query.getDictionariesByIds(['places'])).rejects.toEqual(LOST);
});

test('a phone answers from its copy as the content store would', async () => {
  const { context, query } = await makePhone();
  await context.writeData();
  isOffline = true;
  const level = (parentId: string | null, more = {}) =>
    query.getDictionaryValuesByType('places', { parentId, ...more });
  expect(namesIn(await level(null))).toEqual(['House']);
  expect(namesIn(await level('h', { sort: [Sort.asc('name')] }))).toEqual(['Attic "old"', 'Basement']);
  expect(namesIn(await level('h', { pagination: { offset: 1, limit: 5 } }))).toEqual(['Attic "old"']);
  expect(namesIn(await query.getDictionaryValuesByType('places', { search: ' ATT ' }))).toEqual(['Attic "old"']);
  expect(await query.getDictionaryValueById('units', 1)).toEqual({ id: 1, name: 'kg' });
  // Forms may have stored the ids as text.
  expect(await query.getDictionaryValueById('units', '1')).toEqual({ id: 1, name: 'kg' });
  expect(namesIn(await query.getDictionaryValuesByIds('units', ['1', '3']))).toEqual(['kg']);
  expect(namesIn(await query.getDictionaryValuesByType('units', { parentId: '1' }))).toEqual(['gram']);
  expect(namesIn(await query.getDictionaryValuesByType('units', { parentId: null }))).toEqual(['kg']);
  expect(namesIn(await query.getDictionariesByIds(['places', 'gone']))).toEqual(['Places']);
});

test('a phone asks for a value that is newer than its copy, since a form would lose what a colleague has chosen', async () => {
  const { context, query } = await makePhone();
  await context.writeData();
  items.units!.push({ id: 3, name: 'ton' });
  expect(namesIn(await query.getDictionaryValuesByIds('units', [1, 3]))).toContain('ton');
  items.units = undefined;
  await expect(query.getDictionaryValuesByIds('units', [1, 3])).rejects.toEqual({ status: 403, message: 'No' });
  isOffline = true;
  expect(namesIn(await query.getDictionaryValuesByIds('units', [1, 3]))).toEqual(['kg']);
});

test('what could not be read keeps its row, and what is gone loses it', async () => {
  const { bus, database, rest, context, query } = await makePhone();
  const updated = vi.fn();
  bus.on(DictionaryEvents.onUpdated, updated);
  await context.writeData();
  expect(updated).not.toHaveBeenCalled();

  items.places = undefined;
  items.units = [{ id: 1, name: 'kilogram' }];
  await context.reloadData();
  expect(namesIn(await query.getDictionaryValuesByType('places'))).toHaveLength(3);
  expect(namesIn(await query.getDictionaryValuesByType('units'))).toEqual(['kilogram']);

  collections = [visible('units')];
  await context.reloadData();
  expect(namesIn(await query.getWhereDictionaries())).toEqual(['units']);
  expect(updated).toHaveBeenCalledTimes(2);
  const written = vi.spyOn(database, 'replace');
  await context.reloadData();
  expect([updated.mock.calls.length, written.mock.calls.length]).toEqual([2, 0]);

  isOffline = true;
  const asked = rest.requests.length;
  await context.reloadData();
  expect([rest.requests.length, updated.mock.calls.length]).toEqual([asked, 2]);
  const writing = context.writeData();
  expect(namesIn(await query.getWhereDictionaries())).toEqual(['units']);
  await writing;
  expect(rest.requests).toHaveLength(asked + 1);
  bus.trig(CalverinEvents.onLogout);
});

test('a dictionary that the first copy lacks is read from the content store', async () => {
  const { bus, context, query } = await makePhone();
  const { places } = items;
  items.places = undefined;
  await context.writeData();
  expect(namesIn(await query.getDictionariesByIds(['units', 'places'], true))).toEqual(['units']);
  items.places = places;
  expect(namesIn(await query.getDictionaryValuesByType('places'))).toHaveLength(3);

  isOffline = true;
  expect(namesIn(await query.getDictionariesByIds(['units', 'places']))).toEqual(['units']);
  bus.trig(CalverinEvents.onLogout);
});

test('without a copy a read fails, and an answer that comes after the logout is not stored', async () => {
  const { bus, context, database, query } = await makePhone();
  const writing = context.writeData();
  bus.trig(CalverinEvents.onLogout);
  await writing;
  expect(await database.count(ObjectType.DICTIONARY)).toBe(0);

  isOffline = true;
  await context.writeData();
  await expect(query.getDictionariesByIds(['places'])).rejects.toEqual(LOST);
  bus.trig(CalverinEvents.onLogout);
});
