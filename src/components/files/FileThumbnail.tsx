import Box from '@mui/material/Box';
import { useState } from 'react';
import { LongPressEventType, useLongPress } from 'use-long-press';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import { Helper } from '~/kernel/Helper';
import { FileActionDrawerMenu } from './FileActionDrawerMenu';
import { FileActionMenu } from './FileActionMenu';
import { FileIconByName } from './FileIconByName';
import { FileThumbnailContent } from './FileThumbnailContent';

export interface ShownFile {
  name: string;
  url: string;
  isImage: boolean;
}

interface Props {
  fileName: string;
  url: string;
  /** In bytes. */
  size?: number;
  /** Forbids deleting. */
  disabled?: boolean;
  onClickRemove?: () => void;
  onClick?: (file: ShownFile) => void;
  isMobile?: boolean;
}

const NOT_SELECTED = { userSelect: 'none', WebkitUserSelect: 'none', WebkitTouchCallout: 'none' } as const;

/** The tile of a file. Its actions slide in under the mouse; on a touch screen a long press opens them. */
export function FileThumbnail({
  fileName,
  url,
  size = 0,
  disabled = false,
  onClickRemove,
  onClick,
  isMobile = false,
}: Props) {
  const isTouch = Helper.isNative || isMobile;
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const press = useLongPress(() => setIsMenuOpen(true), {
    detect: LongPressEventType.Touch,
    cancelOnMovement: true,
    // Otherwise lifting the finger would also open the file.
    onFinish: ({ nativeEvent }) => nativeEvent.cancelable && nativeEvent.preventDefault(),
  })();
  const isImage = FileUtils.isImageByFilename(fileName);
  const onDelete = disabled ? undefined : onClickRemove;
  const showBar = (isMenuShown: boolean) => () => setIsMenuOpen(isMenuShown);
  const events = isTouch
    ? press
    : { onMouseEnter: showBar(true), onMouseLeave: showBar(false), onFocus: showBar(true), onBlur: showBar(false) };
  return (
    <Box {...events} sx={isTouch ? NOT_SELECTED : undefined}>
      <FileThumbnailContent
        fileName={fileName}
        url={url}
        isImage={isImage}
        fileIcon={<FileIconByName name={fileName} />}
        onClick={(event) => {
          event.stopPropagation();
          if (!isTouch || !isMenuOpen) onClick?.({ name: fileName, url, isImage });
        }}
      >
        {!isTouch && (
          <FileActionMenu
            isShow={isMenuOpen}
            url={url}
            fileSize={FileUtils.bytesToMegabytes(size).toFixed(2)}
            onDelete={onDelete}
          />
        )}
      </FileThumbnailContent>
      {isTouch && <FileActionDrawerMenu isOpen={isMenuOpen} onClose={showBar(false)} url={url} onDelete={onDelete} />}
    </Box>
  );
}
