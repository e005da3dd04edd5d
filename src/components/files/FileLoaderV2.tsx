import Box from '@mui/material/Box';
import { UpdateLoader } from '../icons/UpdateLoader';
import { black } from '../theme/colors/palette';
import { UpdateLoaderSize } from '../icons/UpdateLoaderSize';

interface Props {
  isLoaded: boolean;
  /** The ring lies on a picture. */
  isOnPicture?: boolean;
}

const BADGE = {
  '& .MuiCircularProgress-root': { borderRadius: '50%', bgcolor: black(0.6), color: 'common.white' },
};

/** The ring of an upload. It stops once the server has the file. */
export const FileLoaderV2 = ({ isLoaded, isOnPicture = false }: Props) => (
  <Box sx={{ position: 'absolute', inset: 0, ...(isOnPicture && BADGE) }}>
    <UpdateLoader
      size={UpdateLoaderSize.ExtraSmall}
      variant={isLoaded ? 'determinate' : 'indeterminate'}
      value={isLoaded ? 100 : undefined}
    />
  </Box>
);
