import Box from '@mui/material/Box';
import { useTexts } from '~/i18n/useTexts';
import { AddIcon } from '../icons/icons';
import { CORNER_RADIUS } from '../theme/sizes/CORNER_RADIUS';
import { Dropzone, type DropzoneProps } from './Dropzone';

interface Props extends Omit<DropzoneProps, 'children'> {
  isIconVisible?: boolean;
}

/** The box that takes files, at the end of the tiles. */
export function AddFileDropZone({ isIconVisible = false, ...zone }: Props) {
  const t = useTexts();
  return (
    <Dropzone {...zone}>
      <Box
        sx={{
          display: 'flex',
          alignItems: 'center',
          justifyContent: 'center',
          gap: 1,
          boxSizing: 'border-box',
          height: 1,
          minHeight: 56,
          p: 2,
          border: 1,
          borderColor: 'divider',
          borderRadius: CORNER_RADIUS.SMALL,
          color: zone.disabled ? 'text.disabled' : 'text.secondary',
          typography: 'body2',
        }}
      >
        {isIconVisible && <AddIcon />}
        {t('common:attachment.addAttachment')}
      </Box>
    </Dropzone>
  );
}
