import { expect, test } from 'vitest';
import { type ViewFilterEntry, ViewUtils } from './ViewUtils';

const chosen = [{ id: 'x', title: 'T', data: { code: 7 } }];

test.each<[string, ViewFilterEntry[], object]>([
  ['a path becomes a record', [{ params: { 'data.status': ['a'] } }], { data: { status: ['a'] } }],
  ['chosen items are sent as their ids', [{ params: { ids: chosen } }], { ids: ['x'] }],
  [
    'or as the fields asked for',
    [{ params: { ids: chosen }, fields: ['data.code'] }],
    { ids: [{ data: { code: 7 } }] },
  ],
  [
    'paths that meet are joined, and the later value wins',
    [{ params: { 'data.a': 1, 'data.b': 1 } }, { params: { 'data.b': 2, 'data.a.c': 3 } }],
    { data: { a: { c: 3 }, b: 2 } },
  ],
  ['a period stays as it is', [{ params: { date: { start: 1, end: 2 } } }], { date: { start: 1, end: 2 } }],
])('%s', (_, entries, sent) => {
  expect(ViewUtils.toFilterParam(entries)).toEqual(sent);
});

test('no path reaches a prototype', () => {
  ViewUtils.toFilterParam([{ params: { '__proto__.spoilt': 1, 'constructor.prototype.spoilt': 1 } }]);
  expect(({} as { spoilt?: number }).spoilt).toBeUndefined();
});
