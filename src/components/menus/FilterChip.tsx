import { styled } from '@mui/material/styles';
import Tooltip, { type TooltipProps } from '@mui/material/Tooltip';
import type { ReactNode } from 'react';
import { Chip, type ChipProps } from './Chip';

interface Props<Item> extends ChipProps<Item> {
  tooltipTitle?: ReactNode;
  tooltipProps?: Partial<TooltipProps>;
}

const InRow = styled('span')({ display: 'inline-flex', maxWidth: '100%', '&:not(:last-child)': { marginRight: 8 } });

/** The chip of an applied filter, spaced to stand in a row with others. */
export const FilterChip = <Item,>({ tooltipTitle = '', tooltipProps, ...chip }: Props<Item>) => (
  <InRow>
    <Tooltip placement="bottom" describeChild title={tooltipTitle} {...tooltipProps}>
      <Chip {...chip} />
    </Tooltip>
  </InRow>
);
