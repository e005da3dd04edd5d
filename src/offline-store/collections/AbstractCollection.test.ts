import { expect, test } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { busEvent } from '~/vocabulary/eventTable';
import type { ChangedIds } from '~/vocabulary/payloads';
import type { StoreItem } from '../storage/StoreItem';
import { BaseChangesAccumulator } from '../store/pulls/BaseChangesAccumulator';
import { AbstractCollection } from './AbstractCollection';

const live = new Set(['p', 'q']);

function open() {
  const bus = new EventBus('collection-test');
  const told: unknown[] = [];
  const [onUpdated, onDeleted] = ['up', 'down'].map((name) => busEvent<[ids?: ChangedIds]>(name));
  const options = { name: 'test', parentField: 'parentId', parentType: 'project', onUpdated, onDeleted };
  const collection = new AbstractCollection(options, bus, {
    getEntitySync: ({ id, type }) => (live.has(id!) && type === 'project' ? { id: id! } : undefined),
  });
  for (const name of [onUpdated, onDeleted]) bus.on(name, (ids) => void told.push([name, ids]));
  collection.setNewList([
    { id: 'a', name: 'A', note: 'x', ancestry: '/p:PROJECT' },
    { id: 'b', name: 'B', ancestry: '/p:PROJECT' },
    { id: 'c', name: 'C', ancestry: '/gone:PROJECT' },
  ]);
  const below = (id: string) =>
    collection
      .getByParentId(id)
      .map((item: StoreItem) => item.id)
      .join('');
  return { collection, told, below };
}

test('a change record changes, adds, moves and removes, and tells of it by id', () => {
  const { collection, told, below } = open();
  const former = collection.getItemById('a');
  const changes = new BaseChangesAccumulator();
  changes.addItem({ id: 'd', name: 'D', ancestry: '/q:PROJECT' });
  changes.updateItem({ id: 'a', name: 'Later', note: undefined });
  changes.moveItems({ ids: ['a', 'unknown'], parentId: 'q', parentType: 'project', parentPath: '/q:PROJECT' });
  changes.deleteItems(['b', 'unknown']);
  collection.processData(changes.getData());

  expect(collection.getItemById('a')).toBe(former);
  expect(former).toMatchObject({ name: 'Later', note: 'x', parentId: 'q', ancestry: '/q:PROJECT' });
  expect([below('p'), below('q'), collection.count]).toEqual(['', 'da', 3]);
  expect(told).toEqual([
    ['up', { d: 1, a: 2 }],
    ['down', { b: true }],
  ]);
});

test('what has lost its parent is cleaned away, and a new list forgets the old one', () => {
  const { collection, below } = open();
  collection.cleanRemoved();
  expect([collection.count, below('gone')]).toEqual([2, '']);
  collection.setNewList([{ id: 'e', ancestry: '/q:PROJECT' }]);
  expect([below('p'), below('q'), collection.count]).toEqual(['', 'e', 1]);
});
