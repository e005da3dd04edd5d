import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import type { MouseEventHandler, ReactNode } from 'react';
import { NoImageIcon } from '../icons/icons';
import { CORNER_RADIUS } from '../theme/sizes/CORNER_RADIUS';
import { clampLines } from '../theme/clampLines';
import { Picture } from './Picture';
import { words } from './words';

interface Props {
  fileName: string;
  url?: string;
  isImage?: boolean;
  fileIcon?: ReactNode;
  onClick?: MouseEventHandler;
  /** Drawn over the tile. */
  children?: ReactNode;
}

const TILE_HEIGHT = 112;

const Captioned = ({ icon, caption }: { icon?: ReactNode; caption: string }) => (
  <Box sx={{ display: 'grid', alignContent: 'center', justifyItems: 'center', gap: 1, height: 1, p: 1 }}>
    {icon}
    <Typography variant="caption" title={caption} sx={{ ...clampLines(2), textAlign: 'center' }}>
      {caption}
    </Typography>
  </Box>
);

/** A tile: the picture, or an icon over the name. */
export const FileThumbnailContent = ({ fileName, url = '', isImage = false, fileIcon, onClick, children }: Props) => (
  <Box
    onClick={onClick}
    sx={{
      position: 'relative',
      boxSizing: 'border-box',
      height: TILE_HEIGHT,
      border: 1,
      borderColor: 'divider',
      borderRadius: CORNER_RADIUS.SMALL,
      bgcolor: 'common.white',
      color: 'text.secondary',
      overflow: 'hidden',
      cursor: onClick && 'pointer',
    }}
  >
    {isImage ? (
      <Picture
        url={url}
        name={fileName}
        fallback={<Captioned icon={<NoImageIcon />} caption={words.text('attachments.emptyImage')} />}
      />
    ) : (
      <Captioned icon={fileIcon} caption={fileName} />
    )}
    {children}
  </Box>
);
