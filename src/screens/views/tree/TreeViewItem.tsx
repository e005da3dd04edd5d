import Box from '@mui/material/Box';
import CircularProgress from '@mui/material/CircularProgress';
import { TreeItem } from '@mui/x-tree-view/TreeItem';
import { observer } from 'mobx-react-lite';
import type { MouseEvent } from 'react';
import { IconByValue } from '~/components/icons/IconByValue';
import { ThemeUtils } from '~/components/theme/ThemeUtils';
import { ValueText } from '../display/ValueText';
import { TreeLevel } from './TreeLevel';
import type { TreeRenderItem } from './TreeRenderItem';
import type { TreeViewPresenter } from './TreeViewPresenter';

interface Props {
  item: TreeRenderItem;
  presenter: TreeViewPresenter;
}

const Opening = () => <CircularProgress size={16} color="inherit" />;
const OPENING = { expandIcon: Opening };
const LABEL = { display: 'flex', gap: 1, alignItems: 'center', minHeight: 32 };

export const TreeViewItem = observer(({ item, presenter }: Props) => {
  const { id, title, icon, isFolder } = item;
  const { disabled } = presenter;
  /** The arrow opens the node alone; a click beside it also selects the item. */
  const toggle = (event: MouseEvent) => {
    event.stopPropagation();
    presenter.toggle(id);
  };
  return (
    <TreeItem
      itemId={id}
      disabled={disabled}
      data-ui-test="viewItem"
      slots={presenter.isOpening(id) ? OPENING : undefined}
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
      {isFolder && <TreeLevel parentId={id} presenter={presenter} />}
    </TreeItem>
  );
});
