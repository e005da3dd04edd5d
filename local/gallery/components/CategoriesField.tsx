import Divider from '@mui/material/Divider';
import { observer } from 'mobx-react-lite';
import { Fragment, useState } from 'react';
import { TagIcon } from '~/components/icons/icons';
import { DrawingTreeItem } from '~/components/lists/DrawingTreeItem';
import { InfiniteSelectionList } from '~/components/lists/InfiniteSelectionList';
import { TreeSelectionItem } from '~/components/lists/TreeSelectionItem';
import { getScreenType } from '~/components/root/getScreenType';
import { LazyTreeSelectionPresenter } from '~/components/selection/LazyTreeSelectionPresenter';
import { SelectFieldWithList } from '~/components/selection/SelectFieldWithList';
import { SelectDialogViewModel } from '~/components/view-models/SelectDialogViewModel';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Sort } from '~/data/core/Sort';
import type { Category } from '~/entities/category/Category';
import { CategoriesEvents } from '~/vocabulary/events/CategoriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { t } from '../t';

const categories = () => DomainContextProvider.queryByType(ObjectType.CATEGORY);
const TAG = <TagIcon color="action" />;

class CategoryTree extends LazyTreeSelectionPresenter<Category> {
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
  const [viewModel] = useState(
    () =>
      new SelectDialogViewModel(
        new CategoryTree({
          defaultTitle: t('Выберите категории', 'Select categories'),
          withSearch: true,
          isMultiSelect: true,
          sort: [Sort.dsc('isFolder'), Sort.asc('name')],
          updateEvents: [CategoriesEvents.onUpdated, CategoriesEvents.onDeleted],
          onApply(ids) {
            void categories().getByIds(ids).then(setChosen);
            viewModel.close();
          },
        }),
      ),
  );
  const tree = viewModel.selectionPresenter;
  const { isWideScreen } = getScreenType();

  const content = (
    <InfiniteSelectionList
      items={tree.items}
      isLoading={tree.isLoading}
      searchViewModel={tree.searchViewModel}
      isWideScreen={isWideScreen}
      autofocus={isWideScreen}
      resetScroll={tree.resetScrollSwitch}
      hasMore={() => tree.hasMore()}
      onShowMore={() => tree.onShowMore()}
      renderItem={(item, index) => (
        <Fragment key={item.id}>
          {index > 0 && <Divider />}
          <TreeSelectionItem
            item={item}
            isMultiSelect
            itemIcon={TAG}
            onClickFolder={() => tree.onSelectFolder(item)}
            onClickItem={() => tree.onSelectItem(item)}
          />
        </Fragment>
      )}
    />
  );

  return (
    <SelectFieldWithList
      viewModel={viewModel}
      items={chosen}
      onClickField={() => tree.setSelectedIds(chosen.map(({ id }) => id))}
      onDelete={(id) => setChosen(chosen.filter((category) => category.id !== id))}
      listWithAddButtonProps={{
        label: t('Категории', 'Categories'),
        renderItem: ({ name }) => <DrawingTreeItem title={name} icon={TAG} />,
      }}
      selectDialogProps={{ content, withBackIcon: tree.isBackEnabled, onBack: () => void tree.onBackClick() }}
    />
  );
});
