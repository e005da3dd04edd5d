/*
 * Shows the chosen categories in a field and lets the user change them in a tree dialog. The tree
 * presenter fetches its rows by ancestry or by search, while the applied choice lives in component
 * state. Clicking the field copies the chosen ids into the tree, and applying turns the tree's ids
 * back into full categories, so ticks made in the dialog don't touch the field before they are
 * applied.
 */
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { TagIcon } from '~/components/icons/icons';
import { DrawingTreeItem } from '~/components/lists/items/DrawingTreeItem';
import { TreeSelectionItem } from '~/components/lists/items/TreeSelectionItem';
import { LazyTreeSelectionPresenter } from '~/components/selection/LazyTreeSelectionPresenter';
import { SelectDialogViewModel } from '~/components/view-models/SelectDialogViewModel';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Sort } from '~/data/core/specification/Sort';
import type { Category } from '~/entities/category/Category';
import { TreeSelectField } from '~/components/selection/TreeSelectField';
import { CategoriesEvents } from '~/vocabulary/events/entities/CategoriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { t } from '../t';

/**
 * A function and not a constant, so the query is asked for at each use and not while the module
 * loads.
 */
const categories = () => DomainContextProvider.queryByType(ObjectType.CATEGORY);
const TAG = <TagIcon color="action" />;

class CategoryTree extends LazyTreeSelectionPresenter<Category> {
  /**
   * The ancestry is read at the time of the request, so the rows belong to the folder that is open
   * then.
   */
  requestItems() {
    return categories().getWhere(this.getAncestrySpecification(this.getCurrentAncestry()), this.getRequestOptions());
  }

  override requestSearchItems() {
    return categories().findWhere(this.getSearchSpecification(), this.getRequestOptions());
  }

  getFolderById(id: string) {
    return categories().getById(id);
  }
}

/** Walks the server's categories, page by page. */
export const CategoriesField = observer(() => {
  const [chosen, setChosen] = useState<readonly Category[]>([]);
  // Built by a state initializer so that renders share one instance; a new one each time would
  // lose the tree's position and ticks.
  const [viewModel] = useState(
    () =>
      new SelectDialogViewModel(
        new CategoryTree({
          defaultTitle: t('Выберите категории', 'Select categories'),
          withSearch: true,
          isMultiSelect: true,
          sort: [Sort.dsc('isFolder'), Sort.asc('name')],
          updateEvents: [CategoriesEvents.onUpdated, CategoriesEvents.onDeleted],
          // It can refer to viewModel, which is still being assigned here, because it runs later,
          // on apply. Calling it during construction would throw.
          onApply(ids) {
            void categories().getByIds(ids).then(setChosen);
            // Doesn't wait for the read above, so the field shows the former choice until the
            // categories arrive.
            viewModel.close();
          },
        }),
      ),
  );
  const tree = viewModel.selectionPresenter;

  return (
    <TreeSelectField
      viewModel={viewModel}
      items={chosen}
      onClickField={() => tree.setSelectedIds(chosen.map(({ id }) => id))}
      onDelete={(id) => setChosen(chosen.filter((category) => category.id !== id))}
      listWithAddButtonProps={{
        label: t('Категории', 'Categories'),
        renderItem: ({ name }) => <DrawingTreeItem title={name} icon={TAG} />,
      }}
      renderRow={(item) => (
        <TreeSelectionItem
          item={item}
          isMultiSelect
          itemIcon={TAG}
          onClickFolder={() => tree.onSelectFolder(item)}
          onClickItem={() => tree.onSelectItem(item)}
        />
      )}
    />
  );
});
