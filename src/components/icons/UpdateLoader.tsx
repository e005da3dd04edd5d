import Box from '@mui/material/Box';
import CircularProgress from '@mui/material/CircularProgress';
import IconButton from '@mui/material/IconButton';
import type { ReactNode } from 'react';
import { translate } from '~/i18n/translate';
import { UpdateLoaderSize } from './UpdateLoaderSize';

interface Props {
  size?: UpdateLoaderSize;
  variant?: 'indeterminate' | 'determinate';
  /** 0 to 100. */
  value?: number;
  icon?: ReactNode;
  /** The accessible name of the icon button. */
  label?: string;
  onClick?: () => void;
  classes?: { loading?: string; progress?: string; icon?: string };
  className?: string;
}

/** A progress ring over something that is loading, with a button in its centre. */
export const UpdateLoader = ({
  size = UpdateLoaderSize.Medium,
  variant,
  value,
  icon,
  label,
  onClick,
  classes = {},
  className,
}: Props) => (
  <Box
    className={`${className ?? ''} ${classes.loading ?? ''}`}
    sx={{
      position: 'absolute',
      top: '50%',
      left: 0,
      width: '100%',
      transform: 'translateY(-50%)',
      display: 'grid',
      placeItems: 'center',
      '& > *': { gridArea: '1 / 1' },
    }}
  >
    <CircularProgress
      className={classes.progress}
      size={size}
      variant={variant}
      value={value}
      aria-label={label ?? translate.getTranslate('loading.title')}
    />
    {icon && !onClick && <Box sx={{ display: 'flex', '& .MuiSvgIcon-root': { fontSize: 16 } }}>{icon}</Box>}
    {icon && onClick && (
      <IconButton
        className={classes.icon}
        aria-label={label}
        disableRipple
        onClick={onClick}
        sx={{ '&:hover': { bgcolor: 'transparent' }, '& .MuiSvgIcon-root': { fontSize: 16 } }}
      >
        {icon}
      </IconButton>
    )}
  </Box>
);
