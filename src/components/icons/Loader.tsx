import Backdrop from '@mui/material/Backdrop';
import Box from '@mui/material/Box';
import CircularProgress from '@mui/material/CircularProgress';
import { translate } from '~/i18n/translate';

interface Props {
  isVisible?: boolean;
  /** Covers the whole page instead of rendering inline. */
  isFullPage?: boolean;
  className?: string;
}

export function Loader({ isVisible = false, isFullPage = false, className }: Props) {
  if (isVisible && !isFullPage) {
    return (
      <Box className={className} sx={{ display: 'flex', justifyContent: 'center' }}>
        <CircularProgress aria-label={translate.getTranslate('loading.title')} />
      </Box>
    );
  }
  return (
    <Backdrop className={className} open={isVisible} unmountOnExit sx={{ zIndex: 'modal' }}>
      <CircularProgress aria-label={translate.getTranslate('loading.title')} />
    </Backdrop>
  );
}
