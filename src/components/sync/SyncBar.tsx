import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import type { SyncBarKind } from '~/data/sync/SyncProgressChecker';
import { Z_INDEX_CONST } from '../theme/Z_INDEX_CONST';
import { syncBarParams } from './syncBarParams';
import { words } from './words';

/** A thin bar over the headers. It lets taps through to them. */
export function SyncBar({ kind }: { kind: SyncBarKind }) {
  const { color, Icon } = syncBarParams[kind];
  return (
    <Box
      role="status"
      sx={{
        position: 'fixed',
        inset: '0 0 auto',
        zIndex: Z_INDEX_CONST.OVER_HEADER,
        display: 'flex',
        alignItems: 'center',
        justifyContent: 'center',
        gap: 1,
        height: 32,
        bgcolor: color,
        color: 'common.white',
        pointerEvents: 'none',
      }}
    >
      <Icon fontSize="small" />
      <Typography variant="body2">{words.text(`syncStatus.${kind}`)}</Typography>
    </Box>
  );
}
