import { afterEach, expect, test } from 'vitest';
import type { PhoneBridge } from '~/kernel/bridge/PhoneBridge';
import { EmptyFieldSpecification } from './EmptyFieldSpecification';
import { FieldSpecification } from './FieldSpecification';
import { FilterProcessor } from './FilterProcessor';
import { Operators } from './Operators';
import { SpecificationUtils } from './SpecificationUtils';

const { EQ, GTE, LTE } = Operators;
const errors: unknown[] = [];
const processor = new FilterProcessor(
  {
    state: (value: string) => [new FieldSpecification('state', EQ, value)],
    since: (value: number) => [new FieldSpecification('createdDate', GTE, value)],
    between: ([from, to]: number[]) => [
      new FieldSpecification('createdDate', GTE, from),
      new FieldSpecification('createdDate', LTE, to),
    ],
    any: () => [new EmptyFieldSpecification('')],
    nothing: () => null,
    broken() {
      throw new Error('broken');
    },
  },
  { error: (...values) => errors.push(...values) },
);

function conditionsOf(filters: [key: string, value?: unknown][]): string {
  const specification = processor.processFilters(filters.map(([key, value]) => ({ key, value })));
  const params = SpecificationUtils.extractParamsFromSpecification(specification);
  return params.map(({ fieldName, operator, value }) => `${fieldName} ${operator} ${String(value)}`.trim()).join(', ');
}

afterEach(() => {
  errors.length = 0;
  globalThis.phoneBridge = undefined;
});

test.each<[string, [string, unknown?][], string, string]>([
  ['none', [], '', ''],
  ['one', [['state', 'opened']], 'state eq opened', 'state eq opened'],
  [
    'several',
    [
      ['between', [1, 2]],
      ['state', 'opened'],
    ],
    'createdDate gte 1, createdDate lte 2, state eq opened',
    'createdDate gte 1, and, createdDate lte 2, and, state eq opened',
  ],
  [
    'the first of a kind holds',
    [
      ['state', 'opened'],
      ['state', 'verified'],
    ],
    'state eq opened',
    'state eq opened, and',
  ],
  [
    'of two periods, what lies in both',
    [
      ['since', 1],
      ['between', [3, 6]],
      ['between', [2, 5]],
    ],
    'createdDate gte 3, createdDate lte 5',
    'createdDate gte 3, and, createdDate lte 5, and',
  ],
  [
    'an equality gives way to no value',
    [['state', 'opened'], ['state']],
    'state eq undefined',
    'and, state eq undefined',
  ],
  [
    'filters that add nothing',
    [['since', 1], ['any'], ['nothing']],
    'createdDate gte 1',
    'createdDate gte 1, and, and',
  ],
])('%s', (_, filters, inBrowser, onPhone) => {
  expect(conditionsOf(filters)).toBe(inBrowser);
  globalThis.phoneBridge = {} as PhoneBridge;
  expect(conditionsOf(filters)).toBe(onPhone);
  expect(errors).toEqual([]);
});

test('a filter that cannot be read is reported, and the others hold', () => {
  expect(conditionsOf([['broken'], [''], ['unknown'], ['state', 'opened']])).toBe('state eq opened');
  expect(errors).toEqual([new Error('broken'), 'filter key is undefined', 'method for filter unknown not found']);
});
