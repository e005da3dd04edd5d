import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import { translate } from '~/i18n/translate';
import { EmptyList } from './EmptyList';

/** Takes the place of a list whose first page could not be read. */
export const LoadFailure = ({ onRetry }: { onRetry: () => unknown }) => (
  <Box sx={{ py: 6 }}>
    <EmptyList
      title={translate.getTranslate('loading.error')}
      message={
        <Button color="primary" onClick={() => onRetry()}>
          {translate.getTranslate('project.loadAgain')}
        </Button>
      }
    />
  </Box>
);
