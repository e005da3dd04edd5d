import Box from '@mui/material/Box';
import { Helper } from '~/kernel/Helper';
import { translate } from '~/i18n/translate';
import { AddIcon } from '../icons/icons';
import { TwoLines } from '../lists/items/TwoLines';
import { DISABLE_OPACITY } from '../theme/DISABLE_OPACITY';
import { AddAttachment } from './AddAttachment';
import { Dropzone, type DropzoneProps } from './Dropzone';
import { mediaBox } from './mediaBox';
import { words } from './words';

interface Props extends Omit<DropzoneProps, 'children'> {
  title?: string;
  caption?: string;
  onTakePhoto?: () => unknown;
}

/** Takes files: dropped or picked in a browser, from the camera or the gallery on a phone. */
export function FileUploadButton({ title, caption, onTakePhoto, className, ...adding }: Props) {
  const { disabled, fileMaxSize, onAddFiles } = adding;
  const face = (
    <Box
      className={className}
      sx={{
        display: 'flex',
        alignItems: 'center',
        gap: 2,
        px: 2,
        py: 1,
        opacity: disabled ? DISABLE_OPACITY : 1,
      }}
    >
      <Box sx={mediaBox}>
        <AddIcon />
      </Box>
      <TwoLines
        title={title ?? words.text('attachments.uploadFile')}
        description={caption ?? words.text('attachments.maxFileSize', fileMaxSize)}
      />
    </Box>
  );
  if (!Helper.isNative) return <Dropzone {...adding}>{face}</Dropzone>;
  return (
    <AddAttachment
      {...adding}
      onSelectFile={onAddFiles}
      onTakePhotoClick={onTakePhoto}
      addButton={face}
      takePhotoText={translate.getTranslate('attachments.camera')}
      selectFileText={translate.getTranslate('attachments.upload')}
    />
  );
}
