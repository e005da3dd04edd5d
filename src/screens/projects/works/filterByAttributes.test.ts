import { expect, test } from 'vitest';
import { type AttributeFilters, filterByAttributes } from './filterByAttributes';

const works = [
  { id: 'built', attributes: { name: 'North', status: 'buildStage' } },
  { id: 'handed', attributes: { name: 'North wing', status: 'carryToMorvel' } },
  { id: 'bare', attributes: undefined },
] as const;

test.each<[AttributeFilters, string]>([
  [{}, 'built,handed,bare'],
  [{ attrName: 'NORTH' }, 'built'],
  [{ attrStatus: '' }, 'bare'],
  [{ attrStatus: [] }, 'bare'],
  [{ attrStatus: ['carryToMorvel', ''] }, 'handed,bare'],
  [{ attrName: 'north', attrStatus: ['carryToMorvel'] }, ''],
])('%j leaves "%s"', (filters, ids) => {
  expect(
    filterByAttributes(works, filters)
      .map(({ id }) => id)
      .join(),
  ).toBe(ids);
});
