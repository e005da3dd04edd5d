import Box from '@mui/material/Box';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import { FileLoader } from '~/components/files/FileLoader';
import { FILE_HEIGHT, FILE_WIDTH } from './postSizes';
import type { UploadingFile } from './PostsPresenter';

interface Props {
  item: UploadingFile;
  url?: string;
  removeUploadingFile: (id: string) => void;
}

export const UploadingPostWithFile = ({ item: { id, file, isLoaded }, url, removeUploadingFile }: Props) => (
  <Box sx={{ flex: 'none', alignSelf: 'flex-end', width: FILE_WIDTH, maxWidth: '100%', height: FILE_HEIGHT }}>
    <FileLoader
      fileName={file.name}
      url={url}
      isImage={FileUtils.isImageByFilename(file.name)}
      isLoaded={isLoaded}
      onClickRemove={() => removeUploadingFile(id)}
    />
  </Box>
);
