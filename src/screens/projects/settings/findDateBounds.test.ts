import { beforeAll, expect, test } from 'vitest';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { explainDateBounds } from './explainDateBounds';
import { type DateField, findDateBounds, type Neighbours } from './findDateBounds';

beforeAll(() => speakInTests('en'));

const dates = (startDate?: number, endDate?: number) => ({ startDate, endDate });
const root = (start?: number, end?: number) => ({ ...dates(start, end), isRoot: true });
const work = (start?: number, end?: number) => ({ ...dates(start, end), isRoot: false });

type Bound = [time: number, of: string] | undefined;

test.each<[string, DateField, Partial<Neighbours>, Bound, Bound]>([
  ['no dates anywhere', 'startDate', { ancestors: [root()], children: [dates()] }, undefined, undefined],
  ['a start stays before the own end', 'startDate', { own: dates(1, 9) }, undefined, [9, 'end of structure element']],
  [
    'and before the first child',
    'startDate',
    { own: dates(1, 9), children: [dates(5, 8), dates(3, 4)] },
    undefined,
    [3, 'start of child structure elements'],
  ],
  [
    'which may have an end only',
    'startDate',
    { children: [dates(5), dates(undefined, 4)] },
    undefined,
    [4, 'end of child structure elements'],
  ],
  [
    'the latest start above counts',
    'startDate',
    { ancestors: [root(1, 8), work(2, 9)] },
    [2, 'start of parent structure elements'],
    [8, 'end of the project'],
  ],
  [
    'of equal dates the root is named',
    'endDate',
    { ancestors: [root(2, 8), work(2, 8)] },
    [2, 'start of the project'],
    [8, 'end of the project'],
  ],
  [
    'an end stays behind the last child',
    'endDate',
    { own: dates(1), children: [dates(2, 7), dates(3, 5)] },
    [7, 'end of child structure elements'],
    undefined,
  ],
  [
    'and behind the own start',
    'endDate',
    { ancestors: [root(1)], own: dates(4) },
    [4, 'start of structure element'],
    undefined,
  ],
  [
    'neighbours that contradict each other are named',
    'startDate',
    { ancestors: [root(6)], own: dates(1, 2), children: [dates(4)] },
    [6, 'start of the project'],
    [4, 'start of child structure elements'],
  ],
])('%s', (_, edited, neighbours, min, max) => {
  const bounds = findDateBounds(edited, { ancestors: [], own: {}, children: [], ...neighbours });
  const { msgErrDateIsTooSmall, msgErrDateIsTooBig } = explainDateBounds(edited, false, bounds);
  const subject = `${edited === 'startDate' ? 'Start' : 'End'} of structure element can't be`;

  expect([bounds.min, bounds.max]).toEqual([min?.[0] ?? -Infinity, max?.[0] ?? Infinity]);
  if (min) expect(msgErrDateIsTooSmall).toBe(`${subject} earlier than ${min[1]}`);
  if (max) expect(msgErrDateIsTooBig).toBe(`${subject} later than ${max[1]}`);
});
