import Box from '@mui/material/Box';
import { RichTreeView } from '@mui/x-tree-view/RichTreeView';
import { observer } from 'mobx-react-lite';
import { useMemo } from 'react';
import { LoadFailure } from '~/components/lists/LoadFailure';
import { SkeletonRows } from '~/components/lists/SkeletonRows';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import { getText } from '../display/ValueText';
import { ViewEmptyList } from '../display/ViewEmptyList';
import { ShownTree } from './ShownTree';
import { TreeRoot } from './TreeRoot';
import type { TreeRenderItem } from './TreeRenderItem';
import { TreeViewItem } from './TreeViewItem';
import type { TreeViewPresenter } from './TreeViewPresenter';

const INDENT_PX = 24;
const FRAME = {
  overflowX: 'auto',
  p: 1,
  border: 1,
  borderColor: 'divider',
  borderRadius: CORNER_RADIUS.MEDIUM,
  bgcolor: 'background.paper',
};
/** As wide as the widest row, so that deep rows can be scrolled into view. */
const TREE = { width: 'max-content', minWidth: '100%' };
const SLOTS = { root: TreeRoot, item: TreeViewItem };

const getLabel = ({ title }: TreeRenderItem) => getText(title);

const toStandIn = ({ id }: TreeRenderItem): TreeRenderItem => ({ id: `in ${id}`, parentId: id, isStandIn: true });

export const TreeView = observer(({ presenter }: { presenter: TreeViewPresenter }) => {
  const { view, isLoading, hasFailed, items, treeItems, disabled, isFilterSelected, reloadItems } = presenter;
  const nodes = useMemo(
    () => ({
      items: treeItems.get(null) ?? [],
      getItemChildren: (item: TreeRenderItem) => (item.isFolder ? (treeItems.get(item.id) ?? [toStandIn(item)]) : []),
      isItemDisabled: ({ isStandIn }: TreeRenderItem) => disabled || Boolean(isStandIn),
    }),
    [treeItems, disabled],
  );
  if (!items.length) {
    if (isLoading) return <SkeletonRows />;
    if (hasFailed) return <LoadFailure onRetry={reloadItems} />;
    return <ViewEmptyList settings={view?.settings} isNothingSelected={!isFilterSelected} />;
  }
  const isMultiple = presenter.selectable && presenter.multiple;
  const selected = [...presenter.selectedIds];
  return (
    <Box sx={FRAME}>
      <ShownTree value={presenter}>
        <RichTreeView
          {...nodes}
          getItemLabel={getLabel}
          // Where a click opens an item, Ctrl+A would open the dialogs of all items.
          multiSelect={isMultiple}
          itemChildrenIndentation={INDENT_PX}
          aria-label={view?.title}
          expandedItems={presenter.expandedIds}
          selectedItems={isMultiple ? selected : (selected[0] ?? null)}
          onItemExpansionToggle={(_, id) => presenter.toggle(id)}
          onSelectedItemsChange={(_, ids) => presenter.onSelectItems([ids ?? []].flat())}
          slots={SLOTS}
          sx={TREE}
        />
      </ShownTree>
    </Box>
  );
});
