import { observer } from 'mobx-react-lite';
import { type ReactNode, useRef } from 'react';
import { Helper } from '~/kernel/Helper';
import { DividerWrapper } from '../dialogs/parts/DividerWrapper';
import { InfiniteSelectionList } from '../lists/InfiniteSelectionList';
import { LoadFailure } from '../lists/LoadFailure';
import { getScreenType } from '../root/getScreenType';
import type { LazyTreeSelectionPresenter } from './LazyTreeSelectionPresenter';
import type { ListWithAddButtonProps } from './ListWithAddButton';
import { SelectFieldWithList } from './SelectFieldWithList';
import type { TreeRecord, ViewRecord } from './ViewRecord';
import type { SelectDialogViewModel } from '../view-models/SelectDialogViewModel';
import { useIsScrolling } from './useIsScrolling';

interface Props<Entity extends { id: string }, Item extends TreeRecord, Chosen extends ViewRecord> {
  viewModel: SelectDialogViewModel<LazyTreeSelectionPresenter<Entity, Item>>;
  items: readonly Chosen[];
  disabled?: boolean;
  listWithAddButtonProps: Partial<ListWithAddButtonProps<Chosen>>;
  renderRow: (item: Item) => ReactNode;
  emptyList?: ReactNode;
  onDelete: (id: string) => void;
  onClickField?: () => void;
  onClose?: () => void;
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
    const dialogContent = useRef<HTMLDivElement>(null);
    // On an iPhone a tap only stops a list that glides, but would press the button too.
    const isBackBlocked = useIsScrolling(dialogContent, Helper.isIOS && field.viewModel.isOpen);
    const content = (
      <InfiniteSelectionList
        items={tree.items}
        isLoading={tree.isLoading}
        searchViewModel={tree.searchViewModel}
        isWideScreen={isWideScreen}
        autofocus={isWideScreen}
        emptyList={tree.hasFailed ? <LoadFailure onRetry={() => tree.updateList()} /> : emptyList}
        resetScroll={tree.resetScrollSwitch}
        hasMore={() => tree.hasMore()}
        onShowMore={() => tree.onShowMore()}
        renderItem={(item, index) => (
          <DividerWrapper key={item.id} showDivider={index < tree.items.length - 1}>
            {renderRow(item)}
          </DividerWrapper>
        )}
      />
    );
    return (
      <SelectFieldWithList
        {...field}
        contentRef={dialogContent}
        selectDialogProps={{
          content,
          withBackIcon: tree.isBackEnabled,
          disableBackButton: isBackBlocked,
          onBack: () => void tree.onBackClick(),
        }}
      />
    );
  },
);
