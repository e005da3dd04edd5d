import Box from '@mui/material/Box';
import Chip from '@mui/material/Chip';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { Z_INDEX_CONST } from '~/components/theme/Z_INDEX_CONST';

export interface Scrolling {
  /** How far the top of the view is from the end of the list, which grows at its top. */
  currentCoordinate: number;
  /** The user is scrolling, or has done so a moment ago. */
  isShown: boolean;
}

interface Props {
  date: string;
  scrolling: Scrolling;
}

const FADE = 'opacity 1s';

/**
 * The day above its comments. It sticks to the top of the list while they scroll past, and fades once the user has
 * stopped, so that it covers no text.
 */
export const StickyDate = observer(({ date, scrolling: { currentCoordinate, isShown } }: Props) => {
  const chip = useRef<HTMLDivElement>(null);
  const group = chip.current?.parentElement;
  const list = group?.offsetParent as HTMLElement | null | undefined;
  const top = group && list ? list.offsetHeight - group.offsetTop : 0;
  const isStuck = currentCoordinate < top && currentCoordinate > top - (group?.offsetHeight ?? 0);
  return (
    <Box
      ref={chip}
      sx={{
        position: 'sticky',
        zIndex: Z_INDEX_CONST.RAISED,
        top: 8,
        display: 'grid',
        placeItems: 'center',
        pointerEvents: 'none',
        transition: FADE,
      }}
      style={{ opacity: isStuck && !isShown ? 0 : 1 }}
    >
      <Chip label={date} size="small" variant="outlined" sx={{ bgcolor: 'common.white' }} />
    </Box>
  );
});
