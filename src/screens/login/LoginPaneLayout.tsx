import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import type { ReactNode } from 'react';
import { LoginPaneHeader } from './LoginPaneHeader';

interface Props {
  title: string;
  logoUrl?: string;
  children: ReactNode;
  buttonLabel: string;
  buttonIcon?: ReactNode;
  onSubmit: () => void;
  extra?: ReactNode;
  /** The content is a message, placed closer to the title. */
  isMessage?: boolean;
}

/** What all panes have in common. A form, so that the Enter key works and password managers know what was typed. */
export const LoginPaneLayout = ({
  title,
  logoUrl,
  children,
  buttonLabel,
  buttonIcon,
  onSubmit,
  extra,
  isMessage,
}: Props) => (
  <Box
    component="form"
    noValidate
    onSubmit={(event) => {
      event.preventDefault();
      onSubmit();
    }}
    sx={{ display: 'flex', flexDirection: 'column', gap: 3 }}
  >
    <Box sx={{ mb: isMessage ? -2 : 0 }}>
      <LoginPaneHeader title={title} logoUrl={logoUrl} />
    </Box>
    {children}
    <Button type="submit" variant="contained" color="primary" size="large" fullWidth endIcon={buttonIcon}>
      {buttonLabel}
    </Button>
    {extra}
  </Box>
);
