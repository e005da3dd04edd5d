import Box from '@mui/material/Box';
import { useEffect, useRef, useState } from 'react';
import Viewer from 'viewerjs';
import 'viewerjs/dist/viewer.css';
import { LoadFailure } from '~/components/lists/LoadFailure';
import { getScreenType } from '~/components/root/getScreenType';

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

/** The colours of the library are made for a dark ground. */
const FRAME = {
  height: '100%',
  bgcolor: 'grey.200',
  '& .viewer-container': { bgcolor: 'grey.200' },
  '& .viewer-title': { color: 'text.secondary', opacity: 1 },
};

/** A picture that can be zoomed, turned and flipped. It begins at its real size, on a narrow screen as a whole. */
function ShownImage({ src, onFailure }: { src: string; onFailure: () => void }) {
  const picture = useRef<HTMLImageElement>(null);
  useEffect(() => {
    const viewer = new Viewer(picture.current!, {
      inline: true,
      button: false,
      navbar: false,
      toolbar: TOOLBAR,
      viewed: () => {
        if (getScreenType().isWideScreen) viewer.zoomTo(1);
      },
    });
    return () => void viewer.destroy();
  }, []);
  return (
    <Box sx={FRAME}>
      <img ref={picture} src={src} alt="image" style={{ display: 'none' }} onError={onFailure} />
    </Box>
  );
}

export function ImageViewer({ src }: { src: string }) {
  const [hasFailed, setHasFailed] = useState(false);
  return hasFailed ? (
    <LoadFailure onRetry={() => setHasFailed(false)} />
  ) : (
    <ShownImage src={src} onFailure={() => setHasFailed(true)} />
  );
}
