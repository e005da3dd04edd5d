import Box from '@mui/material/Box';
import { useEffect, useRef } from 'react';

interface Props {
  /** The address of a film, or of its page at a video service. */
  link: string;
  title: string;
  /** Only what is in front may go on playing. */
  isCurrent: boolean;
  /** Starts and pauses the film. */
  playing: boolean;
  onPlay: () => void;
}

/** The services forbid their pages in a frame, but offer players for it. The app's policy refuses their scripts. */
const FRAMED: readonly (readonly [RegExp, string])[] = [
  [
    /^https:\/\/(?:www\.youtube\.com\/(?:watch\?v=|embed\/)|youtu\.be\/)([\w-]+).*$/,
    'https://www.youtube.com/embed/$1',
  ],
  [/^https:\/\/(?:player\.)?vimeo\.com\/(?:video\/)?(\d+).*$/, 'https://player.vimeo.com/video/$1'],
];

const FILLING = { position: 'absolute', inset: 0, width: '100%', height: '100%', border: 0 } as const;

function Film({ link, title, playing, onPlay }: Omit<Props, 'isCurrent'>) {
  const film = useRef<HTMLVideoElement>(null);
  useEffect(() => {
    // A browser may refuse to start a film by itself; the user has the controls.
    if (playing) film.current?.play().catch(() => {});
    else film.current?.pause();
  }, [playing]);
  return (
    <video
      ref={film}
      src={link}
      aria-label={title}
      controls
      playsInline
      preload="metadata"
      onPlay={onPlay}
      style={FILLING}
    />
  );
}

export function VideoPlayer({ isCurrent, ...props }: Props) {
  const { link, title, playing } = props;
  const [page, player] = FRAMED.find(([address]) => address.test(link)) ?? [];
  const start = playing ? '?autoplay=1' : '';
  return (
    <Box sx={{ position: 'relative', paddingTop: '51%', bgcolor: 'common.black' }}>
      {!page && <Film {...props} />}
      {page && isCurrent && (
        <iframe title={title} src={link.replace(page, player!) + start} allow="autoplay; fullscreen" style={FILLING} />
      )}
    </Box>
  );
}
