import Box from '@mui/material/Box';
import { type ReactNode, useEffect, useState } from 'react';
import { whenServerAnswers } from '~/server/session/whenServerAnswers';

interface Props {
  url: string;
  name: string;
  /** Stands in for a picture that does not load. */
  fallback: ReactNode;
}

/** Fills its box. */
export function Picture({ url, name, fallback }: Props) {
  const [failedUrl, setFailedUrl] = useState<string>();
  // On a phone without a network, colleagues' photos fail. Left so, they would be taken for lost.
  useEffect(() => {
    if (!failedUrl) return;
    return whenServerAnswers(() => {
      setFailedUrl(undefined);
      return true;
    });
  }, [failedUrl]);
  if (!url || failedUrl === url) return fallback;
  return (
    <Box
      component="img"
      src={url}
      alt={name}
      loading="lazy"
      draggable={false}
      onError={() => setFailedUrl(url)}
      sx={{ display: 'block', width: '100%', height: '100%', objectFit: 'cover' }}
    />
  );
}
