import Box from '@mui/material/Box';
import ButtonBase from '@mui/material/ButtonBase';
import Typography from '@mui/material/Typography';
import { useTexts } from '~/i18n/useTexts';
import { BimIcon, DeleteIcon } from '~/components/icons/icons';
import { IconButton } from '~/components/lists/items/IconButton';
import { OutlinedCard } from '~/components/lists/items/OutlinedCard';
import type { ForgeObject } from '~/vocabulary/events/plans/ForgeEvents';
import { PickedObjects } from './PickedObjects';

interface Props {
  filename: string;
  objects: readonly ForgeObject[];
  disabled?: boolean;
  onOpen: () => void;
  onDelete: () => void;
}

/** The chosen model with the names of the picked objects. */
export function ModelCard({ filename, objects, disabled, onOpen, onDelete }: Props) {
  const t = useTexts();
  return (
    <OutlinedCard sx={{ position: 'relative', p: 0 }}>
      <ButtonBase
        disabled={disabled}
        onClick={onOpen}
        sx={{
          display: 'grid',
          gridTemplateColumns: 'auto minmax(0, 1fr)',
          columnGap: 2,
          rowGap: 0.5,
          width: 1,
          p: 2,
          pr: 7,
          textAlign: 'left',
        }}
      >
        <BimIcon color={disabled ? 'disabled' : 'action'} />
        <Typography noWrap>{filename}</Typography>
        <PickedObjects objects={objects} />
      </ButtonBase>
      {!disabled && (
        <Box sx={{ position: 'absolute', top: 8, right: 8 }}>
          <IconButton aria-label={t('common:common.delete')} onClick={onDelete}>
            <DeleteIcon />
          </IconButton>
        </Box>
      )}
    </OutlinedCard>
  );
}
