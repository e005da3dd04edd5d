import Box from '@mui/material/Box';
import { useTexts } from '~/i18n/useTexts';
import { CheckIcon, CloseIcon } from '../icons/icons';
import { UpdateLoader } from '../icons/UpdateLoader';
import { UpdateLoaderSize } from '../icons/UpdateLoaderSize';
import { FileThumbnailContent } from './FileThumbnailContent';
import { ringBadge } from './ringBadge';

interface Props {
  fileName: string;
  url?: string;
  isLoaded: boolean;
  isImage?: boolean;
  onClick?: () => void;
  onClickRemove?: () => void;
}

export function FileLoader({ fileName, url, isLoaded, isImage, onClick, onClickRemove }: Props) {
  const t = useTexts();
  const progress = isLoaded
    ? ({ variant: 'determinate', value: 100, icon: <CheckIcon color="success" /> } as const)
    : { icon: <CloseIcon />, label: t('common:common.cancel'), onClick: onClickRemove };
  const isPicture = isImage && Boolean(url);
  return (
    <FileThumbnailContent
      fileName={fileName}
      url={url}
      isImage={isPicture}
      onClick={onClick && (({ target }) => !(target as Element).closest('button') && onClick())}
      fileIcon={<Box sx={{ height: UpdateLoaderSize.ExtraSmall }} />}
    >
      {/* Over a picture in the middle, else above the name. */}
      <Box sx={{ position: 'absolute', inset: isPicture ? 0 : '0 0 24px', ...(isPicture && ringBadge) }}>
        <UpdateLoader size={UpdateLoaderSize.ExtraSmall} {...progress} />
      </Box>
    </FileThumbnailContent>
  );
}
