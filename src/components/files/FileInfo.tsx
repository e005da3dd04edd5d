import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import { useOnline } from '~/server/session/useOnline';
import { translate } from '~/i18n/translate';
import { words } from './words';

export interface FileInfoProps {
  name: string;
  createdDate?: string;
  ownerName?: string;
  isLoaded?: boolean;
  isArchived?: boolean;
  isError?: boolean;
  /** The server has not taken the upload. */
  isRefused?: boolean;
}

function toCaption(file: FileInfoProps, isOnline: boolean): string {
  const { createdDate, ownerName, isLoaded = true, isError, isRefused } = file;
  if (isRefused) return words.text('attachments.refusedFile');
  if (isError) return translate.getTranslate('loading.error');
  // A photo may wait for days on a phone.
  if (!isLoaded && !isOnline) return words.text('attachments.waitingFile');
  if (!isLoaded) return translate.getTranslate('loading.title');
  return [createdDate, ownerName].filter(Boolean).join(' • ');
}

export function FileInfo(file: FileInfoProps) {
  const isOnline = useOnline();
  const { name, isArchived, isError, isRefused } = file;
  const color = isError || isRefused ? 'error.main' : undefined;
  const look = { textDecoration: isArchived ? 'line-through' : undefined, color };
  return (
    <Box sx={{ flex: 1, minWidth: 0 }}>
      <Typography noWrap title={name} sx={look}>
        {name}
      </Typography>
      <Typography noWrap variant="caption" component="div" color="textSecondary" sx={look}>
        {toCaption(file, isOnline)}
      </Typography>
    </Box>
  );
}
