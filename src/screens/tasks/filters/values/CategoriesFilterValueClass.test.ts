import { expect, onTestFinished, test, vi } from 'vitest';
import type { ReadOptions } from '~/data/core/ReadOptions';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { CategoriesFilterValueClass } from './CategoriesFilterValueClass';

test('a filter still names a category that has been removed since: its tasks keep it', async () => {
  onTestFinished(() => void vi.restoreAllMocks());
  const getByIds = async (_ids: string[], options?: ReadOptions) =>
    options?.includeArchived ? [{ name: 'Floors' }] : [];
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getByIds } as never);
  expect(await new CategoriesFilterValueClass().toFilterViewValue('floors')).toEqual({ value: 'Floors' });
});
