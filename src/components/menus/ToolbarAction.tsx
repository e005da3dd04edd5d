import IconButton from '@mui/material/IconButton';
import Tooltip from '@mui/material/Tooltip';
import type { MouseEvent, ReactNode } from 'react';
import { TooltipTitle } from '../dialogs/parts/TooltipTitle';

export interface ToolbarItem {
  icon: ReactNode;
  tooltipTitle?: string;
  /** Only displayed: the screen must handle the key itself. */
  hotKey?: string;
  disabled?: boolean;
  onClick?: () => void;
  uiTestId?: string;
}

interface Props {
  item: ToolbarItem;
  /** Called before the item's own `onClick`. */
  onClick?: (event: MouseEvent<HTMLElement>, item: ToolbarItem) => void;
  classes?: { button?: string; tooltip?: string };
}

/** A command in the toolbar of a screen. */
export function ToolbarAction({ item, onClick, classes = {} }: Props) {
  const { icon, tooltipTitle, hotKey, disabled, uiTestId } = item;
  const button = (
    <IconButton
      className={classes.button}
      aria-label={tooltipTitle}
      disabled={disabled}
      data-ui-test={uiTestId}
      onClick={(event) => {
        onClick?.(event, item);
        item.onClick?.();
      }}
      sx={{ ml: 1, '&.Mui-disabled': { color: 'text.secondary', opacity: 0.5 } }}
    >
      {icon}
    </IconButton>
  );
  if (disabled || !tooltipTitle) return button;
  return (
    <Tooltip
      placement="bottom"
      describeChild
      title={<TooltipTitle title={tooltipTitle} hotKey={hotKey} />}
      classes={{ tooltip: classes.tooltip }}
    >
      {button}
    </Tooltip>
  );
}
