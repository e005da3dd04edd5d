import { expect, test } from 'vitest';
import { BaseChangesAccumulator } from './BaseChangesAccumulator';

type Step = (changes: BaseChangesAccumulator) => void;

const create: Step = (changes) => changes.addItem({ id: 'a', name: 'New', note: 'x' });
const update: Step = (changes) => changes.updateItem({ id: 'a', name: 'Later' }, 'a');
const remove: Step = (changes) => changes.deleteItems('a');
const restore: Step = (changes) => changes.restoreItems(['a']);
const erase: Step = (changes) => changes.eraseItems('a');
const moveTo =
  (parentId: string): Step =>
  (changes) =>
    changes.moveItems({ ids: ['a'], parentId, parentType: 'project', parentPath: `/${parentId}:PROJECT` });
const moved = (parentId: string) => ({ a: { parentId, parentType: 'project', parentPath: `/${parentId}:PROJECT` } });

test.each<[string, Step[], object]>([
  ['a change is laid over the creation', [create, update], { update: { a: { id: 'a', name: 'Later', note: 'x' } } }],
  ['a removal drops what was pending', [create, moveTo('p'), restore, remove], { remove: { a: true } }],
  ['a late change does not bring it back', [remove, update], { remove: { a: true } }],
  ['a new creation does', [remove, create], { update: { a: { id: 'a', name: 'New', note: 'x' } } }],
  ['restored after a removal', [remove, restore], { restore: { a: true } }],
  ['removed after it was restored', [restore, remove], { remove: { a: true } }],
  [
    'restored, then changed',
    [remove, restore, update],
    { restore: { a: true }, update: { a: { id: 'a', name: 'Later' } } },
  ],
  ['the last of two moves', [moveTo('p'), moveTo('q')], { move: moved('q') }],
  [
    'moved before its creation is told',
    [moveTo('p'), update],
    { move: moved('p'), update: { a: { id: 'a', name: 'Later' } } },
  ],
  ['moved after its removal', [remove, moveTo('p')], { remove: { a: true } }],
  ['removed, then erased', [remove, erase], { remove: { a: true }, erase: { a: true } }],
  ['a move to nowhere', [(changes) => changes.moveItems({ ids: ['a'], parentId: 'p' })], {}],
])('%s', (_, steps, expected) => {
  const changes = new BaseChangesAccumulator();
  for (const step of steps) step(changes);
  const { indexes, moveIndexes, ...maps } = changes.getData();
  const filled = Object.entries(maps).filter(([, map]) => Object.keys(map).length);
  expect(Object.fromEntries(filled)).toEqual(expected);
  expect([indexes.length <= 1, moveIndexes.length <= 1]).toEqual([true, true]);
});
