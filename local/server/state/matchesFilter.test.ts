import { expect, test } from 'vitest';
import { matchesFilter } from './matchesFilter.ts';

const floor = { id: 'f3', title: '3 этаж' };
const remark = { id: 'r1', title: 'Трещина в стене', data: { status: 'opened', days: 5, floor: [floor] } };

test.each<[object, boolean]>([
  [{}, true],
  [{ title: 'трещина' }, true],
  [{ title: 'скол' }, false],
  [{ ids: ['r1'], data: { status: ['closed', 'opened'] } }, true],
  [{ ids: [''] }, false],
  [{ data: { floor: ['f3'] } }, true],
  [{ data: { status: [{ data: { code: 'opened' } }] } }, true],
  [{ data: { days: { start: 5, end: 5 } } }, true],
  [{ data: { days: { start: 6 } } }, false],
  [{ parentId: null }, true],
  [{ parentId: 'r0' }, false],
])('%j: %s', (filters, isFound) => {
  expect(matchesFilter({ ...remark, ids: remark.id }, filters)).toBe(isFound);
});
