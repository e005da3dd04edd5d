import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import { IconByStatus } from '~/components/icons/IconByStatus';
import type { InspectionStatus } from './readStatuses';

/** A status as a row of a list: its icon and its name. */
export const StatusMenuItem = ({ status }: { status: InspectionStatus }) => (
  <Box sx={{ display: 'flex', flex: 1, gap: 2, alignItems: 'center', minWidth: 0 }}>
    <IconByStatus status={status} fontSize="small" />
    <Typography noWrap>{status.name}</Typography>
  </Box>
);
