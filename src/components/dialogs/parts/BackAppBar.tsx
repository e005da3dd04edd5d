import AppBar, { type AppBarProps } from '@mui/material/AppBar';
import Toolbar from '@mui/material/Toolbar';
import Typography from '@mui/material/Typography';
import type { ReactNode } from 'react';
import { BackButton } from './BackButton';

interface Props {
  title?: ReactNode;
  onBackClick?: () => void;
  canBackClick?: boolean;
  hideBackButton?: boolean;
  color?: AppBarProps['color'];
  children?: ReactNode;
}

/** The header of a full-screen dialog. */
export const BackAppBar = ({ title, onBackClick, canBackClick = true, hideBackButton, color, children }: Props) => (
  <AppBar position="static" color={color} elevation={0}>
    <Toolbar sx={{ gap: 1 }}>
      {onBackClick && !hideBackButton && <BackButton disabled={!canBackClick} onClick={onBackClick} />}
      <Typography variant="subtitle2" component="h2" noWrap sx={{ flex: 1, textAlign: 'center' }}>
        {title}
      </Typography>
      {children}
    </Toolbar>
  </AppBar>
);
