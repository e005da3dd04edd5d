import Box from '@mui/material/Box';
import { ErrorIcon, NoImageIcon } from '../icons/icons';
import { FileIconByName } from './FileIconByName';
import { Picture } from './Picture';

interface Props {
  fileName: string;
  url?: string;
  isImage?: boolean;
  isError?: boolean;
}

/** What a file looks like in a list. */
export function FileMedia({ fileName, url = '', isImage = false, isError = false }: Props) {
  if (isError) {
    return (
      <Box
        sx={{ display: 'grid', placeItems: 'center', width: 1, height: 1, bgcolor: 'error.50', color: 'error.main' }}
      >
        <ErrorIcon />
      </Box>
    );
  }
  if (!isImage) return <FileIconByName name={fileName} />;
  return <Picture url={url} name={fileName} fallback={<NoImageIcon />} />;
}
