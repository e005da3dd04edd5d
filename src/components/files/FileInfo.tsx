import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import { translate } from '~/i18n/translate';

export interface FileInfoProps {
  name: string;
  createdDate?: string;
  ownerName?: string;
  isLoaded?: boolean;
  isArchived?: boolean;
  isError?: boolean;
}

function toCaption({ createdDate, ownerName, isLoaded = true, isError }: FileInfoProps): string {
  if (isError) return translate.getTranslate('loading.error');
  if (!isLoaded) return translate.getTranslate('loading.title');
  return [createdDate, ownerName].filter(Boolean).join(' • ');
}

export function FileInfo(file: FileInfoProps) {
  const { name, isArchived, isError } = file;
  const look = { textDecoration: isArchived ? 'line-through' : undefined, color: isError ? 'error.main' : undefined };
  return (
    <Box sx={{ flex: 1, minWidth: 0 }}>
      <Typography noWrap title={name} sx={look}>
        {name}
      </Typography>
      <Typography noWrap variant="caption" component="div" color="textSecondary" sx={look}>
        {toCaption(file)}
      </Typography>
    </Box>
  );
}
