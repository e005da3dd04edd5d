import Box from '@mui/material/Box';
import { UpdateLoader } from '../icons/UpdateLoader';
import { UpdateLoaderSize } from '../icons/UpdateLoaderSize';
import { ringBadge } from './ringBadge';

interface Props {
  isLoaded: boolean;
  /** The ring lies on a picture. */
  isOnPicture?: boolean;
}

/** The ring of an upload. It stops once the server has the file. */
export const FileLoaderV2 = ({ isLoaded, isOnPicture = false }: Props) => (
  <Box sx={{ position: 'absolute', inset: 0, ...(isOnPicture && ringBadge) }}>
    <UpdateLoader
      size={UpdateLoaderSize.ExtraSmall}
      variant={isLoaded ? 'determinate' : 'indeterminate'}
      value={isLoaded ? 100 : undefined}
    />
  </Box>
);
