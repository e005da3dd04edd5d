import CloudOff from '@mui/icons-material/CloudOff';
import Box from '@mui/material/Box';
import { Dialog } from '../root/Dialog';
import Typography from '@mui/material/Typography';
import { translate } from '~/i18n/translate';
import { SyncBar } from './SyncBar';
import { words } from './words';

/** Covers the app until the connection is back: an incomplete copy would look like lost data. */
export const SyncProgressPage = () => (
  <Dialog open fullScreen aria-labelledby="sync-progress-title">
    <SyncBar kind="fail" />
    <Box
      sx={{
        display: 'flex',
        flexDirection: 'column',
        alignItems: 'center',
        justifyContent: 'center',
        height: '100%',
        px: 3,
        textAlign: 'center',
      }}
    >
      <CloudOff color="disabled" sx={{ width: 96, height: 96, mb: 3 }} />
      <Typography id="sync-progress-title" variant="h6" component="h1">
        {words.text('syncStatus.offline')}
      </Typography>
      <Typography variant="body2" color="textSecondary" sx={{ maxWidth: 360, mt: 1 }}>
        {translate.getTranslate('noData.sync')}
      </Typography>
    </Box>
  </Dialog>
);
