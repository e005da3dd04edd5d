import { expect, test, vi } from 'vitest';
import { CheckItem } from './CheckItem';

test('what is empty takes its default; without defaults a foreign key ends the copying', () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
  const item = CheckItem.createNewItem({ id: 'c', title: 'Seal', index: 0, clonedFromId: '', foreign: 1 });
  expect(item).toMatchObject({ id: 'c', type: 'checkItem', title: 'Seal', index: '', clonedFromId: null });
  expect([item.foreign, logged.mock.calls.length]).toEqual([undefined, 0]);
  expect(CheckItem.createNewItem({ id: 'c', foreign: 1, title: 'Seal' }, false)).toEqual({ id: 'c' });
  expect(logged).toHaveBeenCalledOnce();
});
