import { expect, onTestFinished, test, vi } from 'vitest';
import type { ReadOptions } from '~/data/core/ReadOptions';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Category } from '~/entities/category/Category';
import { CategoryCollection } from '~/offline-store/collections/CategoryCollection';
import { showMarkup, textsOf } from '~/page-framework/dom/testMarkup.testing';
import { CategoriesFilterValueClass } from './CategoriesFilterValueClass';

test('a filter still names a category that has been removed since: its tasks keep it', async () => {
  onTestFinished(() => void vi.restoreAllMocks());
  const getByIds = async (_ids: string[], options?: ReadOptions) =>
    options?.includeArchived ? [{ name: 'Floors' }] : [];
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getByIds } as never);
  expect(await new CategoriesFilterValueClass().toFilterViewValue('floors')).toEqual({ value: 'Floors' });
});

test('categories of the same name are listed with their folders', async () => {
  onTestFinished(() => void vi.restoreAllMocks());
  vi.spyOn(CategoryCollection, 'walkToRoot').mockImplementation((id, visit) => void visit({ id, name: id }));
  const listed = ['Doors of Finishing', 'Other of Finishing', 'Other of Roof'].map((id) => {
    const [name, folder] = id.split(' of ');
    return Object.assign(new Category(), { id, name, ancestry: `/${folder}:CATEGORY` });
  });
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getWhere: async () => listed } as never);
  const pane = showMarkup().append(new CategoriesFilterValueClass().getElement());
  await expect
    .poll(() => textsOf(pane, '.category-name').slice(1))
    .toEqual(['Doors', 'Other (Finishing)', 'Other (Roof)']);
});
