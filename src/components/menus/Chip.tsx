import Close from '@mui/icons-material/Close';
import KitChip, { type ChipProps as KitChipProps } from '@mui/material/Chip';
import { CORNER_RADIUS } from '../theme/sizes/CORNER_RADIUS';
import { touchArea } from '../theme/sizes/touchArea';
import { Z_INDEX_CONST } from '../theme/Z_INDEX_CONST';
import { ChipSize } from './ChipSize';

export interface ChipProps<Item = undefined> extends Omit<KitChipProps, 'size' | 'onClick' | 'onDelete' | 'sx'> {
  /** Passed to `onClick` and `onDelete`. */
  item?: Item;
  size?: ChipSize;
  withDeleteIcon?: boolean;
  onClick?: (item: Item) => void;
  onDelete?: (item: Item) => void;
}

/** A white chip that can be clicked and removed, also with the Delete key. */
export function Chip<Item>({
  item,
  size = ChipSize.Small,
  withDeleteIcon = true,
  onClick,
  onDelete,
  ...props
}: ChipProps<Item>) {
  const isTiny = size === ChipSize.ExtraSmall;
  const box = isTiny ? 20 : 24;
  return (
    <KitChip
      {...props}
      onClick={onClick && (() => onClick(item as Item))}
      onDelete={withDeleteIcon ? () => onDelete?.(item as Item) : undefined}
      deleteIcon={
        <span>
          <Close />
        </span>
      }
      sx={{
        height: size,
        borderRadius: CORNER_RADIUS.SMALL,
        color: 'text.primary',
        '&, &:hover, &.Mui-focusVisible': { bgcolor: 'common.white' },
        '& .MuiChip-label': { typography: isTiny ? 'body2' : 'body1' },
        '& .MuiChip-icon': { ml: 1, mr: -0.5, color: 'text.secondary', fontSize: box },
        '& .MuiChip-deleteIcon': {
          ...touchArea,
          zIndex: Z_INDEX_CONST.RAISED,
          display: 'grid',
          flex: 'none',
          placeItems: 'center',
          width: box,
          height: box,
          m: '0 8px 0 -4px',
          borderRadius: CORNER_RADIUS.SMALL,
          color: 'text.secondary',
          '&:hover': { bgcolor: 'grey.200', color: 'text.secondary' },
          '& svg': { fontSize: 16 },
        },
      }}
    />
  );
}
