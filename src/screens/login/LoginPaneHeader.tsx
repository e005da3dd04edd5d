import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import { useState } from 'react';
import { AppConfig } from '~/kernel/config/AppConfig';
import { VyxLogo } from './VyxLogo';

interface Props {
  title: string;
  logoUrl?: string;
}

const LOGO = { maxWidth: 240, height: 72, objectFit: 'contain' } as const;

function Logo({ url }: { url: string }) {
  const [isMissing, setMissing] = useState(false);
  // An organisation's logo may be a CSS class instead of an address.
  if (url.startsWith('.')) return <Box className={`subnet-logo ${url.slice(1)}`} />;
  if (!url || isMissing) return <VyxLogo style={LOGO} />;
  return <img src={url} alt={AppConfig.subnet.name ?? ''} style={LOGO} onError={() => setMissing(true)} />;
}

/** The organisation's logo above the title of a pane. */
export const LoginPaneHeader = ({ title, logoUrl = '' }: Props) => (
  <Box sx={{ display: 'flex', flexDirection: 'column', alignItems: 'center', gap: 3 }}>
    <Logo key={logoUrl} url={logoUrl} />
    <Typography variant="h6" component="h1">
      {title}
    </Typography>
  </Box>
);
