import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { mergeIds } from '~/kernel/values/mergeIds';
import { TagIcon } from '~/components/icons/icons';
import { DrawingTreeItem } from '~/components/lists/items/DrawingTreeItem';
import { EmptyList } from '~/components/lists/EmptyList';
import { TreeSelectionItem } from '~/components/lists/items/TreeSelectionItem';
import type { Category } from '~/entities/category/Category';
import type { ListChange } from '~/components/selection/ListChange';
import { CategoryLazyTreeSelectionPresenter } from './CategoryLazyTreeSelectionPresenter';
import { TreeSelectField } from '~/components/selection/TreeSelectField';
import { useFieldViewModel } from './useFieldViewModel';
import { words } from './words';

interface Props {
  categories?: readonly Category[];
  disabled?: boolean;
  onChange: (change: ListChange) => void;
}

const TAG = <TagIcon color="action" />;

export const CategorySelectField = observer(({ categories = [], disabled, onChange }: Props) => {
  const openedWith = useRef<readonly string[]>([]);
  const apply = (chosen: readonly string[]) => {
    const base = openedWith.current;
    onChange((ids) => mergeIds(base, ids, chosen));
  };
  const viewModel = useFieldViewModel(apply, (onApply) => new CategoryLazyTreeSelectionPresenter({ onApply }));
  const tree = viewModel.selectionPresenter;

  function open(): void {
    openedWith.current = categories.map(({ id }) => id);
    tree.setSelectedIds(openedWith.current);
  }

  return (
    <TreeSelectField
      viewModel={viewModel}
      items={categories}
      disabled={disabled}
      onClickField={open}
      onDelete={(id) => onChange((ids) => ids.filter((other) => other !== id))}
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
