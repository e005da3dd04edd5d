import Box from '@mui/material/Box';
import { Popover } from '../root/Popover';
import type { ReactNode } from 'react';
import { DomUtils } from '~/kernel/dom/DomUtils';
import { CORNER_RADIUS } from '../theme/sizes/CORNER_RADIUS';
import type { DialogAction } from './parts/DialogAction';
import { DialogActionButtons } from './parts/DialogActionButtons';
import { DialogTitleBar } from './parts/DialogTitleBar';

interface Props {
  anchorEl: HTMLElement | null;
  open?: boolean;
  title: string;
  canBackClick?: boolean;
  onBackClick?: () => void;
  onClose: () => void;
  actions?: readonly DialogAction[];
  children: ReactNode;
}

const PAPER = { width: 360, borderRadius: CORNER_RADIUS.MEDIUM, '&&': { bgcolor: 'common.white' } };

/** If the anchor has been rendered anew in the meantime, its replacement is found by id. */
const findAnchor = (anchor: HTMLElement | null) =>
  DomUtils.isVisible(anchor) ? anchor : document.getElementById(anchor?.id ?? '');

/** A small dialog below the button that has opened it. */
export const ContextDialog = ({
  anchorEl,
  open = true,
  title,
  canBackClick = false,
  onBackClick,
  onClose,
  actions = [],
  children,
}: Props) => (
  <Popover
    open={open}
    onClose={onClose}
    anchorEl={findAnchor(anchorEl)}
    anchorOrigin={{ vertical: 'bottom', horizontal: 'right' }}
    transformOrigin={{ vertical: 'top', horizontal: 'right' }}
    transitionDuration={0}
    slotProps={{ paper: { role: 'dialog', 'aria-label': title, sx: PAPER } }}
  >
    <DialogTitleBar
      title={title}
      titleVariant="subtitle1"
      onBackClick={onBackClick}
      hideBackButton={!canBackClick}
      onClose={onClose}
    />
    <Box sx={{ borderTop: 1, borderBottom: 1, borderColor: 'divider' }}>{children}</Box>
    {actions.length > 0 && <DialogActionButtons actions={actions} />}
  </Popover>
);
