import ListItemIcon from '@mui/material/ListItemIcon';
import MenuItem from '@mui/material/MenuItem';
import MenuList from '@mui/material/MenuList';
import Typography from '@mui/material/Typography';
import type { MouseEvent, ReactNode, Ref, RefObject } from 'react';
import { CORNER_RADIUS } from '../theme/sizes/CORNER_RADIUS';

export interface MenuAction<Item = undefined> {
  title: string;
  icon?: ReactNode;
  /** The colour of the icon and the title. */
  color?: string;
  disabled?: boolean;
  uiTestId?: string;
  onClick?: (event: MouseEvent<HTMLElement>, item: Item, buttonRef?: RefObject<HTMLElement | null>) => unknown;
}

interface Props<Item> {
  actions: readonly MenuAction<Item>[];
  /** Passed to each action's `onClick`. */
  item?: Item;
  /** The element that opened the menu. */
  buttonRef?: RefObject<HTMLElement | null>;
  /** Called before the action's own `onClick`. */
  onClickActionMenuItem?: (event: MouseEvent<HTMLElement>, action: MenuAction<Item>) => void;
  className?: string;
  ref?: Ref<HTMLUListElement>;
}

/** The content of a menu. It takes the focus, so that the arrow keys work at once. */
export const ActionMenuList = <Item,>({ actions, item, buttonRef, onClickActionMenuItem, ...list }: Props<Item>) => (
  <MenuList
    {...list}
    autoFocusItem
    disablePadding
    sx={{ flex: 'none', borderRadius: CORNER_RADIUS.MEDIUM, bgcolor: 'common.white' }}
  >
    {actions.map((action) => (
      <MenuItem
        key={action.title}
        disabled={action.disabled}
        data-ui-test={action.uiTestId}
        onClick={(event) => {
          onClickActionMenuItem?.(event, action);
          action.onClick?.(event, item as Item, buttonRef);
        }}
        sx={{ gap: 2, borderRadius: 'inherit' }}
      >
        {action.icon && (
          <ListItemIcon sx={{ '&&': { minWidth: 20 }, color: action.color ?? 'text.secondary' }}>
            {action.icon}
          </ListItemIcon>
        )}
        <Typography component="span" sx={{ flex: 1, color: action.color ?? 'text.primary' }}>
          {action.title}
        </Typography>
      </MenuItem>
    ))}
  </MenuList>
);
