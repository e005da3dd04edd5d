import CheckCircleOutlined from '@mui/icons-material/CheckCircleOutlined';
import Close from '@mui/icons-material/Close';
import ErrorOutlined from '@mui/icons-material/ErrorOutlined';
import InfoOutlined from '@mui/icons-material/InfoOutlined';
import WarningAmber from '@mui/icons-material/WarningAmber';
import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import IconButton from '@mui/material/IconButton';
import Paper from '@mui/material/Paper';
import Typography from '@mui/material/Typography';
import { closeSnackbar, type CustomContentProps } from 'notistack';
import { type Ref, useEffect } from 'react';
import { onEvents } from '~/kernel/base/onEvents';
import type { NoticeOptions } from '~/kernel/ports/notify';
import { useTexts } from '~/i18n/useTexts';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';

const LOOKS = {
  error: { Icon: ErrorOutlined, color: 'error.main' },
  success: { Icon: CheckCircleOutlined, color: 'success.main' },
  warning: { Icon: WarningAmber, color: 'warning.700' },
  info: { Icon: InfoOutlined, color: 'grey.900' },
  default: { Icon: InfoOutlined, color: 'grey.900' },
};

type Props = CustomContentProps & Pick<NoticeOptions, 'onOpen'> & { ref?: Ref<HTMLDivElement> };

export function NoticeCard({ id, message, variant, style, onOpen, ref }: Props) {
  const text = useTexts();
  const { Icon, color } = LOOKS[variant];
  const close = () => closeSnackbar(id);
  // The next user must not open what this notice offers.
  useEffect(() => (onOpen ? onEvents(CalverinEvents.onLogout, () => closeSnackbar(id)) : undefined), [id, onOpen]);
  const open = () => {
    close();
    onOpen?.();
  };
  return (
    <Paper
      ref={ref}
      style={style}
      role={variant === 'error' || variant === 'warning' ? 'alert' : 'status'}
      elevation={6}
      sx={{
        display: 'flex',
        gap: { sm: 1.5 },
        alignItems: 'flex-start',
        width: { sm: 'max-content' },
        mx: 'auto',
        maxWidth: 'min(560px, 100%)',
        py: 0.5,
        pr: 0.5,
        pl: 2,
        bgcolor: color,
        color: 'common.white',
        '& a': { color: 'inherit' },
      }}
    >
      {/* On a phone the text needs the room. */}
      <Icon sx={{ my: 1, display: { xs: 'none', sm: 'block' } }} />
      <Box sx={{ display: 'flex', flex: 1, flexWrap: 'wrap', columnGap: 2 }}>
        {/* Three notices with long texts must leave the buttons of all on the screen. */}
        <Typography
          variant="body2"
          component="div"
          sx={{ my: 1.25, maxHeight: '25dvh', overflowY: 'auto', overflowWrap: 'anywhere' }}
        >
          {message}
        </Typography>
        {onOpen && (
          <Button onClick={open} sx={{ ml: -1, color: 'inherit' }}>
            {text('common:common.open')}
          </Button>
        )}
      </Box>
      <IconButton color="inherit" aria-label={text('common:common.close')} onClick={close}>
        <Close />
      </IconButton>
    </Paper>
  );
}
