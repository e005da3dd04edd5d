import ListItemButton, { type ListItemButtonProps } from '@mui/material/ListItemButton';
import { styled } from '@mui/material/styles';
import type { ReactNode } from 'react';

interface Props extends ListItemButtonProps {
  /** Positioned over the end of the row, not nested in it: screen readers miss a button inside a button. */
  control?: ReactNode;
}

const Frame = styled('div')({
  position: 'relative',
  '& > .row-with-control': { paddingRight: 56 },
  '& > .row-control': { position: 'absolute', top: '50%', right: 8, display: 'flex', transform: 'translateY(-50%)' },
});

/** A row that acts as a button, with a control of its own at the end. */
export const RowWithControl = ({ control, className, style, ...row }: Props) => (
  <Frame className={className} style={style}>
    <ListItemButton disableRipple {...row} className={control ? 'flex-container row-with-control' : 'flex-container'} />
    {control && <div className="row-control">{control}</div>}
  </Frame>
);
