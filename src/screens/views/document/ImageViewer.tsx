import Box from '@mui/material/Box';
import { useEffect, useRef } from 'react';
import Viewer from 'viewerjs';
import 'viewerjs/dist/viewer.css';

/** Where a button of the tool bar is shown: in windows from 1200 px on. */
const ON_WIDE_SCREENS = 4;

const TOOLBAR = {
  zoomIn: ON_WIDE_SCREENS,
  zoomOut: ON_WIDE_SCREENS,
  oneToOne: ON_WIDE_SCREENS,
  reset: ON_WIDE_SCREENS,
  rotateLeft: ON_WIDE_SCREENS,
  rotateRight: ON_WIDE_SCREENS,
  flipHorizontal: ON_WIDE_SCREENS,
  flipVertical: ON_WIDE_SCREENS,
  prev: false,
  play: false,
  next: false,
} as const;

/** A picture that can be zoomed, turned and flipped. It begins at its real size. */
export function ImageViewer({ src }: { src: string }) {
  const picture = useRef<HTMLImageElement>(null);
  useEffect(() => {
    const viewer = new Viewer(picture.current!, {
      inline: true,
      button: false,
      navbar: false,
      toolbar: TOOLBAR,
      viewed: () => void viewer.zoomTo(1),
    });
    return () => void viewer.destroy();
  }, []);
  return (
    <Box sx={{ height: '100%', bgcolor: 'grey.200', '& .viewer-container': { bgcolor: 'grey.200' } }}>
      <img ref={picture} src={src} alt="image" style={{ display: 'none' }} />
    </Box>
  );
}
