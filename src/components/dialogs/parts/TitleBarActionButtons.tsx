import IconButton from '@mui/material/IconButton';
import type { MouseEvent } from 'react';
import { DISABLE_OPACITY } from '../../theme/DISABLE_OPACITY';
import type { ActionItem } from './ActionItem';
import { HintBelow } from './HintBelow';

interface Props {
  actions: readonly ActionItem[];
  /** Called for items with `isAnchor`, before their own `onClick`. */
  onClickToolbarItem?: (event: MouseEvent<HTMLElement>, item: ActionItem) => void;
}

export const TitleBarActionButtons = ({ actions, onClickToolbarItem }: Props) =>
  actions.map((item) => {
    const { tooltipTitle, icon, onClick, disabled, useTooltip, selected, selectedColor, color, hotKey, uiTestId } =
      item;
    return (
      <HintBelow key={tooltipTitle} hint={useTooltip && !disabled ? { title: tooltipTitle, hotKey } : undefined}>
        <IconButton
          aria-label={tooltipTitle}
          aria-pressed={selected}
          disabled={disabled}
          data-ui-test={uiTestId}
          onClick={(event) => {
            if (item.isAnchor) onClickToolbarItem?.(event, item);
            onClick?.();
          }}
          style={{ color: selected ? selectedColor : color, opacity: disabled ? DISABLE_OPACITY : undefined }}
        >
          {icon}
        </IconButton>
      </HintBelow>
    );
  });
