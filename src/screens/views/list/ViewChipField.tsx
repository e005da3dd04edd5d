import Chip from '@mui/material/Chip';
import { IconByStatus } from '~/components/icons/IconByStatus';
import { getText } from '../display/ValueText';
import type { RenderChip } from './ListRenderItem';

const SIZE = { flex: 'none', height: 24, maxWidth: 180, bgcolor: 'grey.200' };

export const ViewChipField = ({ chip }: { chip: RenderChip }) => (
  <Chip
    label={getText(chip)}
    icon={chip.icon ? <IconByStatus status={chip} sx={{ '&&': { fontSize: 16 } }} /> : undefined}
    sx={SIZE}
  />
);
