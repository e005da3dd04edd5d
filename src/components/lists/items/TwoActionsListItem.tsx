import Box from '@mui/material/Box';
import IconButton from '@mui/material/IconButton';
import type { ListItemButtonProps } from '@mui/material/ListItemButton';
import type { TypographyProps } from '@mui/material/Typography';
import type { ReactNode } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { joinSx } from '../../theme/joinSx';
import { RowWithControl } from './RowWithControl';
import type { Styled } from '../Styled';
import { TwoLines } from './TwoLines';

interface Props<Item> extends Styled, Pick<ListItemButtonProps, 'selected' | 'disabled' | 'sx'> {
  item: Item;
  title?: ReactNode;
  description?: ReactNode;
  icon?: ReactNode;
  secondIcon?: ReactNode;
  /** The accessible name of the second action. */
  secondLabel?: string;
  onClick?: (item: Item) => void;
  onSecondActionClick?: (item: Item) => void;
  listItemClasses?: { icon?: string; title?: string; description?: string };
  TypographyProps?: TypographyProps;
}

const SLOT = { display: 'flex', flex: 'none' };

/** A row with a main action, and a second one at its end. */
export function TwoActionsListItem<Item>({
  item,
  title,
  description,
  icon,
  secondIcon,
  secondLabel,
  onClick,
  onSecondActionClick,
  listItemClasses: classes = {},
  TypographyProps: texts,
  sx,
  ...row
}: Props<Item>) {
  const text = useTexts();
  const button = secondIcon && onSecondActionClick && (
    <IconButton
      aria-label={secondLabel ?? text('common.moreActions')}
      disabled={row.disabled}
      onClick={() => onSecondActionClick(item)}
    >
      {secondIcon}
    </IconButton>
  );
  return (
    <RowWithControl
      {...row}
      autoFocus={row.selected}
      control={button}
      onClick={() => onClick?.(item)}
      sx={joinSx({ gap: 2, minHeight: 56 }, sx)}
    >
      {icon && (
        <Box className={classes.icon} sx={SLOT}>
          {icon}
        </Box>
      )}
      <TwoLines title={title} description={description} texts={texts} classes={classes} />
      {secondIcon && !button && <Box sx={SLOT}>{secondIcon}</Box>}
    </RowWithControl>
  );
}
