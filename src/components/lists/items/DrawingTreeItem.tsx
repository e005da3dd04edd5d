import Box from '@mui/material/Box';
import type { ReactNode } from 'react';
import { DrawingIcon } from '../../icons/icons';
import { clampLines } from '../../theme/clampLines';
import type { Styled } from '../Styled';
import { TwoLines } from './TwoLines';

export interface DrawingTreeItemProps extends Styled {
  title?: ReactNode;
  subTitle?: ReactNode;
  icon?: ReactNode;
  classes?: { icon?: string; title?: string; description?: string };
}

/** On a phone, long names that differ only at their ends need more than one line. */
const TEXTS = { sx: clampLines(4) };

/** The content of a row of a tree; the row leaves the room for its checkbox. */
export const DrawingTreeItem = ({
  title,
  subTitle,
  icon = <DrawingIcon color="action" />,
  classes = {},
  ...outer
}: DrawingTreeItemProps) => (
  <Box {...outer} sx={{ display: 'flex', flex: 1, gap: 2, alignItems: 'center', minWidth: 0 }}>
    <Box className={classes.icon} sx={{ display: 'flex' }}>
      {icon}
    </Box>
    <TwoLines title={title} description={subTitle} texts={TEXTS} classes={classes} />
  </Box>
);
