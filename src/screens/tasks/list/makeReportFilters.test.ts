import { expect, test, vi } from 'vitest';
import { Helper } from '~/kernel/Helper';
import { TaskState } from '~/vocabulary/TaskState';
import { makeReportFilters } from './makeReportFilters';

const { OPENED, COMPLETED } = TaskState;

test.each([
  ['nothing chosen', [], '', {}],
  [
    'lists, flags and a search',
    [
      ['categories', 'a,b'],
      ['important', 1],
      ['untitled', '0'],
    ],
    'A & B',
    { categories: ['a', 'b'], important: true, noTitle: false, titleOrCode: 'A & B' },
  ],
  [
    'a span of one date',
    [
      ['createdDateBegin', 5],
      ['createdDateEnd', 9],
    ],
    '',
    { createdDate: { gte: 5, lte: 9 } },
  ],
  ['overdue tasks are open ones', [['overDueToday', 7]], '', { dueDate: { lt: expect.any(Number) }, state: [OPENED] }],
] as const)('the filters of a document: %s', (_, filters, searchText, expected) => {
  for (const isNative of [false, true]) {
    vi.spyOn(Helper, 'isNative', 'get').mockReturnValue(isNative);
    const chosen = filters.map(([key, value]) => ({ key, value }));
    expect(makeReportFilters(chosen, [OPENED, COMPLETED], searchText)).toEqual({
      state: [OPENED, COMPLETED],
      ...expected,
    });
  }
  vi.restoreAllMocks();
});
