import Backdrop from '@mui/material/Backdrop';
import Box from '@mui/material/Box';
import CircularProgress from '@mui/material/CircularProgress';

interface Props {
  isVisible?: boolean;
  /** Covers the page instead of taking a line of it. */
  isFullPage?: boolean;
  className?: string;
}

export function Loader({ isVisible = false, isFullPage = false, className }: Props) {
  if (isVisible && !isFullPage) {
    return (
      <Box className={className} sx={{ display: 'flex', justifyContent: 'center' }}>
        <CircularProgress />
      </Box>
    );
  }
  return (
    <Backdrop className={className} open={isVisible} unmountOnExit sx={{ zIndex: 'modal' }}>
      <CircularProgress />
    </Backdrop>
  );
}
