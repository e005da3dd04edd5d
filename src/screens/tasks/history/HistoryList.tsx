import Box from '@mui/material/Box';
import { hiddenScrollBar } from '~/components/dialogs/parts/hiddenScrollBar';
import { InfinityList } from '~/components/lists/InfinityList';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import type { ActivityView } from './ActivityView';
import { HistoryListItem } from './HistoryListItem';

const DOT_PX = 12;
const DOT_TOP_PX = 24;
const INDENT_PX = 32;
const GAP_PX = 8;
const PAGE_SIZE = 50;

/** One rule for the whole list: a style for each element would take longer than all the rest. */
const TIMELINE = {
  m: 0,
  p: 0,
  listStyle: 'none',
  '& > li': {
    position: 'relative',
    pl: `${INDENT_PX}px`,
    pb: `${GAP_PX}px`,
  },
  '& > li::before, & > li::after': { content: '""', position: 'absolute' },
  '& > li::before': { top: 0, bottom: 0, left: DOT_PX, width: 2, bgcolor: 'divider' },
  '& > li:last-of-type::before': { top: DOT_TOP_PX },
  '& > li:first-of-type::before': { bottom: 'auto', height: DOT_TOP_PX },
  '& > li::after': {
    top: DOT_TOP_PX,
    left: DOT_PX / 2 + 1,
    width: DOT_PX,
    height: DOT_PX,
    borderRadius: '50%',
    bgcolor: 'primary.main',
  },
  '& .entry': {
    display: 'block',
    border: 1,
    borderColor: 'divider',
    borderRadius: CORNER_RADIUS.SMALL,
    bgcolor: 'common.white',
    overflowWrap: 'anywhere',
  },
  '& div.entry, & summary': { position: 'relative', py: 1, px: 2 },
  '& summary': { pr: 6, cursor: 'pointer', listStyle: 'none', '&::-webkit-details-marker': { display: 'none' } },
  '& summary svg': { position: 'absolute', top: 'calc(50% - 12px)', right: 12, color: 'text.secondary' },
  '& [open] > summary svg': { transform: 'rotate(180deg)' },
  '& .what': { display: 'block', typography: 'body1' },
  '& .when': { display: 'block', typography: 'caption', color: 'text.secondary' },
  '& .changes': { display: 'grid', gap: 2, p: 2, pt: 1 },
} as const;

/** A timeline with the newest entry at the bottom, where it opens. Older ones are drawn as the user scrolls up. */
export const HistoryList = ({ activities }: { activities: readonly ActivityView[] }) => (
  <Box
    className="history"
    tabIndex={0}
    sx={{ display: 'flex', flexDirection: 'column-reverse', height: '100%', ...hiddenScrollBar }}
  >
    <InfinityList
      items={activities.toReversed()}
      itemsOnPage={PAGE_SIZE}
      element={Box}
      InfiniteScrollProps={{ inverse: true, component: 'ol', sx: TIMELINE }}
      renderItem={(activity) => (
        <li key={activity.id}>
          <HistoryListItem activity={activity} />
        </li>
      )}
    />
  </Box>
);
