import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import type { ReactNode } from 'react';
import { DrawingIcon } from '../icons/icons';
import type { Styled } from './Styled';

export interface DrawingTreeItemProps extends Styled {
  title?: ReactNode;
  subTitle?: ReactNode;
  icon?: ReactNode;
  classes?: { icon?: string; title?: string; description?: string };
}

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
    <Box sx={{ minWidth: 0 }}>
      <Typography component="div" noWrap className={classes.title}>
        {title}
      </Typography>
      {subTitle && (
        <Typography variant="caption" component="div" color="textSecondary" noWrap className={classes.description}>
          {subTitle}
        </Typography>
      )}
    </Box>
  </Box>
);
