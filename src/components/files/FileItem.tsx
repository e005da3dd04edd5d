import Box from '@mui/material/Box';
import ButtonBase from '@mui/material/ButtonBase';
import { observer } from 'mobx-react-lite';
import { CardWithContextMenu } from '../lists/items/CardWithContextMenu';
import { ActionMenuList, type MenuAction } from '../menus/ActionMenuList';
import { PopoverMenu } from '../menus/PopoverMenu';
import { getScreenType } from '../root/getScreenType';
import { CORNER_RADIUS } from '../theme/sizes/CORNER_RADIUS';
import { DISABLE_OPACITY } from '../theme/DISABLE_OPACITY';
import { FileInfo, type FileInfoProps } from './FileInfo';
import { FileItemVariant } from './FileItemVariant';
import { FileLoaderV2 } from './FileLoaderV2';
import { FileMedia } from './FileMedia';
import { mediaBox } from './mediaBox';

interface Props<Item> extends Omit<FileInfoProps, 'name'> {
  fileName: string;
  /** The address of the picture. */
  url?: string;
  isImage?: boolean;
  /** Shows the progress of an upload. */
  useLoader?: boolean;
  item?: Item;
  onClick?: (id: string) => unknown;
  actions?: readonly MenuAction<Item>[];
  disabled?: boolean;
  variant?: FileItemVariant;
}

const LOOKS = {
  [FileItemVariant.LIST_ITEM]: {
    frame: { gap: 2, px: 2, py: 1 },
    media: mediaBox,
    info: undefined,
  },
  [FileItemVariant.CARD]: {
    frame: {
      flexDirection: 'column',
      border: 1,
      borderColor: 'divider',
      borderRadius: CORNER_RADIUS.SMALL,
      bgcolor: 'common.white',
      overflow: 'hidden',
    },
    media: { ...mediaBox, width: 1, height: 200, border: 0, borderBottom: 1, borderRadius: 0 },
    info: { boxSizing: 'border-box', display: 'flex', width: 1, p: 2 },
  },
} as const;

/** A file as a row or a card. Its actions also open with a right click or a long press. */
export const FileItem = observer(
  <Item extends { id: string }>({
    fileName,
    url,
    isImage,
    useLoader = false,
    item,
    onClick,
    actions,
    disabled = false,
    variant = FileItemVariant.LIST_ITEM,
    ...info
  }: Props<Item>) => {
    const { frame, media, info: infoBox } = LOOKS[variant];
    const isPicture = Boolean(isImage && url);
    const face = (
      <ButtonBase
        component="div"
        disableRipple
        disabled={disabled || !item || !onClick}
        onClick={() => onClick!(item!.id)}
        sx={{
          display: 'flex',
          width: 1,
          minWidth: 0,
          textAlign: 'left',
          opacity: info.isArchived ? DISABLE_OPACITY : 1,
          ...frame,
        }}
      >
        <Box sx={media}>
          {(!useLoader || isPicture) && (
            <FileMedia fileName={fileName} url={url} isImage={isImage} isError={info.isError} />
          )}
          {useLoader && <FileLoaderV2 isLoaded={info.isLoaded ?? true} isOnPicture={isPicture} />}
        </Box>
        <Box sx={infoBox ?? { display: 'contents' }}>
          <FileInfo name={fileName} {...info} />
        </Box>
      </ButtonBase>
    );
    if (!actions?.length) return face;
    const card = (
      <CardWithContextMenu menuItems={<ActionMenuList actions={actions} item={item} />}>{face}</CardWithContextMenu>
    );
    if (variant === FileItemVariant.CARD) return card;
    return (
      <Box sx={{ display: 'flex', alignItems: 'center', pr: 1 }}>
        {card}
        <PopoverMenu options={actions} item={item} variant={getScreenType().isWideScreen ? 'popover' : 'drawer'} />
      </Box>
    );
  },
);
