import Chip from '@mui/material/Chip';
import { IconByValue } from '~/components/icons/IconByValue';
import { ThemeUtils } from '~/components/theme/ThemeUtils';
import { getText } from '../display/ValueText';
import type { RenderChip } from './ListRenderItem';

const SIZE = { flex: 'none', height: 24, maxWidth: 180, bgcolor: 'grey.200' };

export const ViewChipField = ({ chip }: { chip: RenderChip }) => (
  <Chip
    label={getText(chip)}
    icon={
      chip.icon ? (
        <IconByValue
          value={chip.icon}
          sx={(theme) => ({ '&&': { color: ThemeUtils.toThemeColor(theme, chip.color), fontSize: 16 } })}
        />
      ) : undefined
    }
    sx={SIZE}
  />
);
