import Divider from '@mui/material/Divider';
import { observer } from 'mobx-react-lite';
import { Fragment, type ReactNode } from 'react';
import { InfiniteSelectionList } from '~/components/lists/InfiniteSelectionList';
import { getScreenType } from '~/components/root/getScreenType';
import type { LazyTreeSelectionPresenter } from '~/components/selection/LazyTreeSelectionPresenter';
import type { ListWithAddButtonProps } from '~/components/selection/ListWithAddButton';
import { SelectFieldWithList } from '~/components/selection/SelectFieldWithList';
import type { TreeRecord, ViewRecord } from '~/components/selection/ViewRecord';
import type { SelectDialogViewModel } from '~/components/view-models/SelectDialogViewModel';

interface Props<Entity extends { id: string }, Item extends TreeRecord, Chosen extends ViewRecord> {
  viewModel: SelectDialogViewModel<LazyTreeSelectionPresenter<Entity, Item>>;
  items: readonly Chosen[];
  disabled?: boolean;
  listWithAddButtonProps: Partial<ListWithAddButtonProps<Chosen>>;
  renderRow: (item: Item) => ReactNode;
  emptyList?: ReactNode;
  onDelete: (id: string) => void;
  onClickField?: () => void;
}

/** A field whose value is chosen in a tree that is read level by level. */
export const TreeSelectField = observer(
  <Entity extends { id: string }, Item extends TreeRecord, Chosen extends ViewRecord>({
    renderRow,
    emptyList,
    ...field
  }: Props<Entity, Item, Chosen>) => {
    const tree = field.viewModel.selectionPresenter;
    const { isWideScreen } = getScreenType();
    const content = (
      <InfiniteSelectionList
        items={tree.items}
        isLoading={tree.isLoading}
        searchViewModel={tree.searchViewModel}
        isWideScreen={isWideScreen}
        autofocus={isWideScreen}
        emptyList={emptyList}
        resetScroll={tree.resetScrollSwitch}
        hasMore={() => tree.hasMore()}
        onShowMore={() => tree.onShowMore()}
        renderItem={(item, index) => (
          <Fragment key={item.id}>
            {index > 0 && <Divider />}
            {renderRow(item)}
          </Fragment>
        )}
      />
    );
    return (
      <SelectFieldWithList
        {...field}
        selectDialogProps={{ content, withBackIcon: tree.isBackEnabled, onBack: () => void tree.onBackClick() }}
      />
    );
  },
);
