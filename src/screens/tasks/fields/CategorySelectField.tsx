import { observer } from 'mobx-react-lite';
import { TagIcon } from '~/components/icons/icons';
import { DrawingTreeItem } from '~/components/lists/items/DrawingTreeItem';
import { EmptyList } from '~/components/lists/EmptyList';
import { TreeSelectionItem } from '~/components/lists/items/TreeSelectionItem';
import type { Category } from '~/entities/category/Category';
import { CategoryLazyTreeSelectionPresenter } from './CategoryLazyTreeSelectionPresenter';
import { TreeSelectField } from '~/components/selection/TreeSelectField';
import { useFieldViewModel } from './useFieldViewModel';
import { words } from './words';

interface Props {
  categories?: readonly Category[];
  disabled?: boolean;
  onChange: (ids: string[]) => void;
  onDelete: (id: string) => void;
}

const TAG = <TagIcon color="action" />;

export const CategorySelectField = observer(({ categories = [], disabled, onChange, onDelete }: Props) => {
  const viewModel = useFieldViewModel(onChange, (onApply) => new CategoryLazyTreeSelectionPresenter({ onApply }));
  const tree = viewModel.selectionPresenter;
  return (
    <TreeSelectField
      viewModel={viewModel}
      items={categories}
      disabled={disabled}
      onClickField={() => tree.setSelectedIds(categories.map(({ id }) => id))}
      onDelete={onDelete}
      listWithAddButtonProps={{
        label: words.text('issueDialog.tab.main.categories'),
        buttonTitle: words.text('issueDialog.tab.main.selectCategory'),
        renderItem: ({ name }) => <DrawingTreeItem title={name} icon={TAG} />,
      }}
      emptyList={<EmptyList title={words.text('select-category.emptySearchResult')} />}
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
