import Tooltip from '@mui/material/Tooltip';
import type { ReactElement } from 'react';
import { TooltipTitle } from './TooltipTitle';

interface Props {
  /** Without it there is no hint. */
  hint?: { title: string; hotKey?: string };
  children: ReactElement;
}

/** A tooltip for a button. The wrapping span makes it work for a disabled button, which gets no pointer events. */
export const HintBelow = ({ hint, children }: Props) =>
  hint ? (
    <Tooltip placement="bottom" title={<TooltipTitle {...hint} />} describeChild>
      <span style={{ display: 'inline-flex' }}>{children}</span>
    </Tooltip>
  ) : (
    children
  );
