import { expect, test, vi } from 'vitest';
import { trackTime } from '../ports/trackTime';
import { NaturalSort } from './NaturalSort';

test.each([
  [
    'numbers by value',
    ['Plan 10', 'Plan 9', 'Plan 1', 'plan 2', 'Plan'],
    ['Plan', 'Plan 1', 'Plan 9', 'Plan 10', 'plan 2'],
  ],
  ['outline positions', ['1.10', '1.5', '1.2.3', '10', '9', '2'], ['1.2.3', '1.5', '1.10', '2', '9', '10']],
  ['names that begin with a digit first', ['10 Plan', 'Plan', '-5', '(1)'], ['10 Plan', '(1)', '-5', 'Plan']],
  ['texts before numbers', ['A1 2', 'A1-2', 'A1'], ['A1', 'A1-2', 'A1 2']],
  ['leading zeros', ['A10', 'A007', 'A7b', 'A08', 'A7'], ['A007', 'A7', 'A7b', 'A08', 'A10']],
  [
    'numbers beyond exact arithmetic',
    ['9007199254740993', '9007199254740992'],
    ['9007199254740992', '9007199254740993'],
  ],
  ['runs of blanks as one', ['A c', 'A  b', 'A1', 'A'], ['A', 'A1', 'A  b', 'A c']],
])('%s', (_, names, sorted) => {
  const list = names.map((name) => ({ name }));
  NaturalSort(list, 'name');
  expect(list.map(({ name }) => name)).toEqual(sorted);
});

test('sorts by a function and reports the time', () => {
  const track = vi.fn();
  const restore = trackTime.fill(track);
  const list = [2, 10, undefined, 1];
  NaturalSort(list, (value) => value && -value);
  restore();
  expect(list).toEqual([1, 2, 10, undefined]);
  expect(track).toHaveBeenCalledWith(expect.objectContaining({ name: 'nat-sort', length: 4 }));
});

test('without a field the list stays, and that is reported', () => {
  const error = vi.spyOn(console, 'error').mockReturnValue();
  const list = [{ name: 'b' }, { name: 'a' }];
  NaturalSort(list);
  expect(list[0]!.name).toBe('b');
  expect(error).toHaveBeenCalledWith(expect.any(String), 'field not defined, sorting not working');
  error.mockRestore();
});
