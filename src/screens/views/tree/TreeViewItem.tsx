import Box from '@mui/material/Box';
import CircularProgress from '@mui/material/CircularProgress';
import { useTreeItemModel } from '@mui/x-tree-view/hooks';
import { TreeItem, type TreeItemProps } from '@mui/x-tree-view/TreeItem';
import { observer } from 'mobx-react-lite';
import { Children, isValidElement, memo, type MouseEvent, type ReactNode, useContext } from 'react';
import { IconByValue } from '~/components/icons/IconByValue';
import { ThemeUtils } from '~/components/theme/ThemeUtils';
import { ValueText } from '../display/ValueText';
import { ShownTree } from './ShownTree';
import { TreeLevel } from './TreeLevel';
import type { TreeRenderItem } from './TreeRenderItem';

const Opening = () => <CircularProgress size={16} color="inherit" />;
const OPENING = { expandIcon: Opening };
const LABEL = { display: 'flex', gap: 1, alignItems: 'center', minHeight: 32 };

const Node = observer(({ itemId, children }: TreeItemProps) => {
  const tree = useContext(ShownTree)!;
  const item = useTreeItemModel<TreeRenderItem>(itemId);
  if (!item || item.isStandIn) return null;
  const { title, icon, isFolder } = item;
  /** The arrow opens the node alone; a click beside it also selects the item. */
  const toggle = (event: MouseEvent) => {
    event.stopPropagation();
    tree.toggle(itemId);
  };
  return (
    <TreeItem
      itemId={itemId}
      data-ui-test="viewItem"
      slots={tree.isOpening(itemId) ? OPENING : undefined}
      slotProps={{ iconContainer: isFolder ? { onClick: toggle } : undefined }}
      label={
        <Box sx={LABEL}>
          {icon && (
            <IconByValue
              value={icon.value}
              sx={(theme) => ({
                color: tree.disabled ? 'text.disabled' : ThemeUtils.toThemeColor(theme, icon.color) || 'text.secondary',
              })}
            />
          )}
          <ValueText text={title} noWrap />
        </Box>
      }
    >
      {isFolder && <TreeLevel parentId={itemId}>{children}</TreeLevel>}
    </TreeItem>
  );
});

const toKeys = (children: ReactNode) =>
  Children.map(children, (child) => (isValidElement(child) ? child.key : null))?.join();

/** The tree gives each of its thousands of nodes a new list of children whenever any node is added. */
export const TreeViewItem = memo(
  Node,
  (former, next) => former.itemId === next.itemId && toKeys(former.children) === toKeys(next.children),
);
