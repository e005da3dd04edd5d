import Box from '@mui/material/Box';
import { SimpleTreeView } from '@mui/x-tree-view/SimpleTreeView';
import { observer } from 'mobx-react-lite';
import { LoadFailure } from '~/components/lists/LoadFailure';
import { SkeletonRows } from '~/components/lists/SkeletonRows';
import { CORNER_RADIUS } from '~/components/theme/CORNER_RADIUS';
import { ViewEmptyList } from '../display/ViewEmptyList';
import { TreeLevel } from './TreeLevel';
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

export const TreeView = observer(({ presenter }: { presenter: TreeViewPresenter }) => {
  const { view, isLoading, hasFailed, items, isFilterSelected, reloadItems } = presenter;
  if (isLoading) return <SkeletonRows />;
  if (!items.length) {
    if (hasFailed) return <LoadFailure onRetry={reloadItems} />;
    return <ViewEmptyList settings={view?.settings} isNothingSelected={!isFilterSelected} />;
  }
  const isMultiple = presenter.selectable && presenter.multiple;
  const selected = [...presenter.selectedIds];
  return (
    <Box sx={FRAME}>
      <SimpleTreeView
        // Otherwise Ctrl+A would open the dialogs of all items.
        multiSelect={isMultiple}
        itemChildrenIndentation={INDENT_PX}
        aria-label={view?.title}
        expandedItems={presenter.expandedIds}
        selectedItems={isMultiple ? selected : (selected[0] ?? null)}
        onItemExpansionToggle={(_, id) => presenter.toggle(id)}
        onSelectedItemsChange={(_, ids) => presenter.onSelectItems([ids ?? []].flat())}
        sx={TREE}
      >
        <TreeLevel parentId={null} presenter={presenter} />
      </SimpleTreeView>
    </Box>
  );
});
