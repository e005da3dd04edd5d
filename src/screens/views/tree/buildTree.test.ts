import { expect, test } from 'vitest';
import { buildTree } from './buildTree';

test('nodes keep their order in each level, and one without its parent stands at the top', () => {
  const node = (id: string, parentId: string | null) => ({ id, parentId });
  const levels = buildTree([
    node('floor 1', 'house'),
    node('house', null),
    node('floor 2', 'house'),
    node('room', 'floor 9'),
    node('self', 'self'),
  ]);
  const shown = [...levels].map(([parent, nodes]) => [parent, nodes.map(({ id }) => id)]);
  expect(shown).toEqual([
    ['house', ['floor 1', 'floor 2']],
    [null, ['house', 'room', 'self']],
  ]);
});
