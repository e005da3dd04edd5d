import { expect, onTestFinished, test, vi } from 'vitest';
import { Category } from '~/entities/category/Category';
import { CategoryCollection } from '~/offline-store/collections/CategoryCollection';
import { CategoryLazyTreeSelectionPresenter } from './CategoryLazyTreeSelectionPresenter';

test('categories of the same name that a search finds are told apart by their folders', () => {
  onTestFinished(() => void vi.restoreAllMocks());
  vi.spyOn(CategoryCollection, 'walkToRoot').mockImplementation((id, visit) => void visit({ id, name: id }));
  const found = ['Finishing', 'Roof'].map((id) =>
    Object.assign(new Category(), { id: `other of ${id}`, ancestry: `/${id}:CATEGORY`, name: 'Other' }),
  );
  const tree = new CategoryLazyTreeSelectionPresenter({});
  tree.searchViewModel!.onChangeSearchValue('oth');
  expect(tree.toViewDto(found).map(({ description }) => description)).toEqual(['Finishing', 'Roof']);
});
