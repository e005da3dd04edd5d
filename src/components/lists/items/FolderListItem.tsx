import ChevronRight from '@mui/icons-material/ChevronRight';
import type { ReactNode } from 'react';
import { FolderIcon } from '../../icons/icons';
import { clampLines } from '../../theme/clampLines';
import type { Styled } from '../Styled';
import { TwoActionsListItem } from './TwoActionsListItem';

interface Props<Item> extends Styled {
  item: Item;
  title?: ReactNode;
  icon?: ReactNode;
  isDisabled?: boolean;
  isDeleted?: boolean;
  onClick?: (item: Item) => void;
}

export const FolderListItem = <Item,>({
  icon = <FolderIcon color="action" />,
  isDisabled,
  isDeleted,
  ...row
}: Props<Item>) => (
  <TwoActionsListItem
    {...row}
    icon={icon}
    secondIcon={<ChevronRight color="action" />}
    disabled={isDisabled}
    TypographyProps={{ sx: { ...clampLines(4), textDecoration: isDeleted ? 'line-through' : undefined } }}
    sx={{ alignItems: 'flex-start', p: 2 }}
  />
);
