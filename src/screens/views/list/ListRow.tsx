import { computed } from 'mobx';
import { observer } from 'mobx-react-lite';
import { type ReactElement, useMemo } from 'react';
import { CardWithContextMenu } from '~/components/lists/items/CardWithContextMenu';
import type { ListRenderItem } from './ListRenderItem';
import { ListViewItem } from './ListViewItem';
import type { ListViewPresenter } from './ListViewPresenter';
import { RowMenu } from './RowMenu';

interface Props {
  item: ListRenderItem;
  presenter: ListViewPresenter;
  chipCount: number;
  hasDownloads: boolean;
  isFirst: boolean;
  parentElement: Element | null;
}

/** Has no menu while items are selected. Apart from its row, which the first selection need not draw again. */
const RowCard = observer(
  ({ item, presenter, children }: Pick<Props, 'item' | 'presenter'> & { children: ReactElement }) => (
    <CardWithContextMenu
      disabled={presenter.isContextMenuDisabled || presenter.hasSelection}
      menuItems={<RowMenu item={item} presenter={presenter} />}
    >
      {children}
    </CardWithContextMenu>
  ),
);

/** Follows the state of one row, so that a tick draws that row alone and not hundreds of them. */
export const ListRow = observer(({ item, presenter, ...place }: Props) => {
  const { id } = item;
  const state = useMemo(
    () => ({
      isSelected: computed(() => presenter.selectedIds.has(id)),
      isFocused: computed(() => presenter.focusedId === id),
    }),
    [presenter, id],
  );
  const isFocused = state.isFocused.get();
  return (
    <RowCard item={item} presenter={presenter}>
      <ListViewItem
        {...place}
        item={item}
        selected={state.isSelected.get()}
        focused={isFocused}
        showPopover={isFocused && presenter.showAdditional}
        selectable={presenter.multiple}
        removable={presenter.removable}
        disabled={presenter.disabled}
        onClick={(event) => presenter.onClickItem(id, event)}
        onClickCheckbox={presenter.onClickCheckbox}
        onHover={presenter.onHoverItem}
        onRemove={presenter.onRemoveItem}
      />
    </RowCard>
  );
});
