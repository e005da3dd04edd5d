import Tooltip from '@mui/material/Tooltip';
import type { ReactElement } from 'react';
import { TooltipTitle } from './TooltipTitle';

interface Props {
  /** Without it there is no hint. */
  hint?: { title: string; hotKey?: string };
  children: ReactElement;
}

/** Tells what a button does, also while it is disabled: a disabled button itself hears no pointer. */
export const HintBelow = ({ hint, children }: Props) =>
  hint ? (
    <Tooltip placement="bottom" title={<TooltipTitle {...hint} />} describeChild>
      <span style={{ display: 'inline-flex' }}>{children}</span>
    </Tooltip>
  ) : (
    children
  );
