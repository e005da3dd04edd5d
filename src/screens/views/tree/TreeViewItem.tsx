import Box from '@mui/material/Box';
import CircularProgress from '@mui/material/CircularProgress';
import { TreeItem } from '@mui/x-tree-view/TreeItem';
import type { MouseEvent, ReactNode } from 'react';
import { IconByValue } from '~/components/icons/IconByValue';
import { ThemeUtils } from '~/components/theme/ThemeUtils';
import { ValueText } from '../display/ValueText';
import type { TreeRenderItem } from './TreeRenderItem';

interface Props {
  item: TreeRenderItem;
  disabled: boolean;
  /** Its children are being read. */
  isOpening: boolean;
  onToggle: () => void;
  /** The level below a folder. */
  children: ReactNode;
}

const Opening = () => <CircularProgress size={16} color="inherit" />;
const OPENING = { expandIcon: Opening };
const LABEL = { display: 'flex', gap: 1, alignItems: 'center', minHeight: 32 };

export function TreeViewItem({ item, disabled, isOpening, onToggle, children }: Props) {
  const { id, title, icon, isFolder } = item;
  /** The arrow opens the node alone; a click beside it also selects the item. */
  const toggle = (event: MouseEvent) => {
    event.stopPropagation();
    onToggle();
  };
  return (
    <TreeItem
      itemId={id}
      disabled={disabled}
      data-ui-test="viewItem"
      slots={isOpening ? OPENING : undefined}
      slotProps={{ iconContainer: isFolder ? { onClick: toggle } : undefined }}
      label={
        <Box sx={LABEL}>
          {icon && (
            <IconByValue
              value={icon.value}
              sx={(theme) => ({
                color: disabled ? 'text.disabled' : ThemeUtils.toThemeColor(theme, icon.color) || 'text.secondary',
              })}
            />
          )}
          <ValueText text={title} noWrap />
        </Box>
      }
    >
      {children}
    </TreeItem>
  );
}
