import { beforeEach, describe, expect, test } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { isRestoreMode } from '~/kernel/ports/isRestoreMode';
import { BaseApiService } from '~/server/rest/BaseApiService';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { CategoriesEvents } from '~/vocabulary/events/entities/CategoriesEvents';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import type { RaisableEvent } from '~/vocabulary/eventTable';
import { ObjectType } from '~/vocabulary/ObjectType';
import { ApiReadStrategy } from '../rest/ApiReadStrategy';
import { ArchiveServiceClass } from '../rest/ArchiveServiceClass';
import { RecordingRestService } from '../rest/RecordingRestService.testing';
import { describeContext, usualEvents } from './ContextDescription';
import { Entity } from './entity/Entity';
import { entityClass } from './entity/entityClass';
import { EntityMapper } from './entity/EntityMapper';
import { FieldSpecification } from './specification/FieldSpecification';
import { list, text, time } from './entity/fields';
import { Operators } from './specification/Operators';
import type { PlainItem } from './entity/PlainItem';
import { Sort } from './specification/Sort';
import { SpecificationBuilder } from './specification/SpecificationBuilder';
import { StandardContext } from './StandardContext';

class Category extends entityClass(ObjectType.CATEGORY, Entity, { name: text, dueDate: time, tags: list() }) {}

const description = describeContext({
  name: ObjectType.CATEGORY,
  entity: Category,
  events: usualEvents(CategoriesEvents.onUpdated, CategoriesEvents.onDeleted),
  cache: 'with descendants',
});

const stored: PlainItem[] = [
  { id: 'a', name: 'A', ancestry: '/' },
  { id: 'b', name: 'B', ancestry: '/a:CATEGORY' },
  { id: 'c', name: 'C', archivedDate: 5, tags: ['x', 'y'] },
];
const idsIn = (request: string) => /ids=([\w,]+)/.exec(request)?.[1]?.split(',');

let bus: EventBus;
let rest: RecordingRestService;
let context: ReturnType<typeof makeContext>;

function makeContext(offline?: ApiReadStrategy) {
  return new StandardContext(description, {
    restService: rest,
    archive: new ArchiveServiceClass(rest),
    bus,
    makeOfflineReader: () => offline,
  });
}

beforeEach(() => {
  bus = new EventBus('test');
  rest = new RecordingRestService((request, body) => {
    if (request.startsWith('PATCH')) return [body];
    return request.startsWith('GET') ? stored.filter(({ id }) => idsIn(request)?.includes(id) ?? true) : '';
  });
  context = makeContext();
});

const field = (name: string) => new SpecificationBuilder().field(name);
const since = new FieldSpecification('createdDate', Operators.GTE, 0);

test.each<[string, (query: ReturnType<typeof context.query>) => Promise<unknown>, string[]]>([
  ['one item', (query) => query.getById('x'), ['GET /category?ids=x&limit=1']],
  ['no id', (query) => query.getById(''), []],
  ['no ids', (query) => query.getByIds([]), []],
  ['no path', (query) => query.getByParentPath(''), []],
  ['below a path', (query) => query.getByParentPath('/a:CATEGORY'), ['GET /category?parentPath=/a:CATEGORY']],
  [
    'conditions',
    (query) => query.getWhere(field('name').equals('Roof & wall').addSpecification(since).asSpecification()),
    ['GET /category?name=Roof %26 wall&createdDate.gte=0'],
  ],
  [
    'a condition on the id',
    (query) => query.findWhere(field('id').hasAnyOf(['x', 'y']).asSpecification()),
    ['GET /category/find?ids=x,y'],
  ],
  ['one of nothing', (query) => query.getWhere(field('id').hasAnyOf([]).asSpecification()), []],
  [
    'page and order',
    (query) =>
      query.getAll({
        pagination: { limit: 5, offset: 0 },
        sort: [Sort.asc('name'), Sort.dsc('createdDate')],
        includeArchived: false,
      }),
    ['GET /category?limit=5&offset=0&sort=name:abc&sort=createdDate:cba&includeArchived=false'],
  ],
])('asks the server for %s', async (_, read, requests) => {
  await read(context.query());
  expect(rest.requests).toEqual(requests);
});

test('the restore mode asks for archived items too', async () => {
  const putBack = isRestoreMode.fill(() => true);
  await context.query().getAll({ includeArchived: false }).finally(putBack);
  expect(rest.requests).toEqual(['GET /category?includeArchived=true']);
});

test('many ids are read in pieces of 100', async () => {
  await context.query().getByIds(Array.from({ length: 101 }, (_, index) => `id${index}`));
  expect(rest.requests.map((request) => idsIn(request)!.length)).toEqual([100, 1]);
});

describe('writes', () => {
  test('an update sends the difference and answers the changed copy', async () => {
    const updated = await context.controller().update({ id: 'c', name: 'New', tags: ['y'], dueDate: undefined });
    expect(rest.bodies.at(-1)).toEqual({
      ids: ['c'],
      patch: [
        { op: 'replace', path: '/name', value: 'New' },
        { op: 'replace', path: '/tags', value: ['y'] },
      ],
    });
    expect(updated).toMatchObject({ id: 'c', name: 'New', archivedDate: 5 });
    // The cache waits for the event.
    expect(await context.query().getById('c')).toMatchObject({ name: 'C' });
  });

  test('a change that is taken back before its event has come is sent', async () => {
    await context.controller().update({ id: 'c', name: 'New' });
    await context.controller().update({ id: 'c', name: 'C' });
    expect(rest.bodies.at(-1)).toEqual({ ids: ['c'], patch: [{ op: 'add', path: '/name', value: 'C' }] });
  });

  test('an item that cannot be read is not written', async () => {
    await expect(context.controller().update({ id: 'x', name: 'New' })).rejects.toThrow('Item for update not found');
    expect(rest.requests).toHaveLength(1);
  });

  test('removal, and the archive', async () => {
    expect(await context.controller().remove(['a'])).toBe(false);
    await context.controller().restore(['a']);
    expect(rest.requests).toEqual(['DELETE /category', 'POST archive/restore']);
    expect(rest.bodies.at(-1)).toEqual({ ids: ['a'], type: 'category' });
  });

  test('an item that a colleague has restored is not erased', async () => {
    await context.controller().erase(['a', 'c']);
    await context.controller().erase(['b']);
    expect(rest.requests.filter((request) => request.startsWith('POST'))).toEqual(['POST archive/erase']);
    expect(rest.bodies).toContainEqual({ ids: ['c'], type: 'category' });
  });
});

describe('the cache', () => {
  const namesOf = async (...ids: string[]) => (await context.query().getByIds(ids)).map(({ name }) => name);
  const askedAgain = () => idsIn(rest.requests[1] ?? '') ?? [];

  test('reads only what is missing', async () => {
    await context.query().getById('b');
    expect(await namesOf('a', 'b', 'c')).toEqual(['B', 'A', 'C']);
    expect(askedAgain()).toEqual(['a', 'c']);
  });

  test.each<[string, RaisableEvent<[never]>, unknown, string[]]>([
    ['a removal takes what lies below', CategoriesEvents.onDeleted, { a: true }, ['a', 'b']],
    ['a logout', CalverinEvents.onLogout, undefined, ['a', 'b', 'c']],
    ['a moved parent of this type', SyncServiceEvents.parentWasMoved, ['category'], ['a', 'b', 'c']],
    ['a moved parent of others', SyncServiceEvents.parentWasMoved, ['task'], []],
    ['several changes at once', CategoriesEvents.onUpdated, [{ id: 'a', name: 'New' }], []],
  ])('%s', async (_, event, payload, readAgain) => {
    await namesOf('a', 'b', 'c');
    bus.trig(event, payload as never);
    await namesOf('a', 'b', 'c');
    expect(askedAgain()).toEqual(readAgain);
  });

  test('a change is merged before others hear of it, and a restored item is no longer archived', async () => {
    await context.query().getById('c');
    const heard: Promise<unknown>[] = [];
    bus.on(CategoriesEvents.onUpdated, () => void heard.push(context.query().getById('c')), undefined, false);
    bus.trig(CategoriesEvents.onUpdated, { id: 'c', name: 'New', restoredDate: 6 });
    expect(await heard[0]).toEqual(
      EntityMapper.toDomainEntity(Category, { id: 'c', name: 'New', restoredDate: 6, tags: ['x', 'y'] }),
    );
    expect(rest.requests).toHaveLength(1);
  });

  test.each<[string, RaisableEvent<[never]>, unknown]>([
    ['a logout', CalverinEvents.onLogout, undefined],
    ['a change', CategoriesEvents.onUpdated, { id: 'a', name: 'New' }],
    ['a removal', CategoriesEvents.onDeleted, { a: true }],
  ])('does not keep an answer that was asked for before %s', async (_, event, payload) => {
    const reading = context.query().getById('a');
    bus.trig(event, payload as never);
    await reading;
    await context.query().getById('a');
    expect(rest.requests).toHaveLength(2);
  });
});

test('the mode decides where it reads from, and a browser stays online', async () => {
  context.toOfflineMode();
  expect(context.mode).toBe('ONLINE');

  const phone = new RecordingRestService();
  const offline = makeContext(new ApiReadStrategy(new BaseApiService(phone, '/phone')));
  offline.toOfflineMode();
  await offline.query().getAll();
  offline.toOnlineMode();
  await offline.query().getAll();
  expect([phone.requests, rest.requests]).toEqual([['GET /phone'], ['GET /category']]);
});
