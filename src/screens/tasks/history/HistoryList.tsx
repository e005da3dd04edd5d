import Box from '@mui/material/Box';
import { useLayoutEffect, useRef } from 'react';
import { hiddenScrollBar } from '~/components/dialogs/hiddenScrollBar';
import { CORNER_RADIUS } from '~/components/theme/CORNER_RADIUS';
import type { ActivityView } from './ActivityView';
import { HistoryListItem } from './HistoryListItem';

const DOT_PX = 12;
const DOT_TOP_PX = 24;
const INDENT_PX = 32;
const GAP_PX = 8;

/** One rule for the whole list: a style for each element would take longer than all the rest. */
const TIMELINE = {
  m: 0,
  mt: 'auto',
  p: 0,
  listStyle: 'none',
  '& > li': {
    position: 'relative',
    pl: `${INDENT_PX}px`,
    pb: `${GAP_PX}px`,
    // Entries out of view are not laid out.
    contentVisibility: 'auto',
    containIntrinsicSize: 'auto 70px',
  },
  '& > li::before, & > li::after': { content: '""', position: 'absolute' },
  '& > li::before': { top: 0, bottom: 0, left: DOT_PX, width: 2, bgcolor: 'divider' },
  '& > li:first-of-type::before': { top: DOT_TOP_PX },
  '& > li:last-of-type::before': { bottom: 'auto', height: DOT_TOP_PX },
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

/** A timeline, opened at its end. */
export const HistoryList = ({ activities }: { activities: readonly ActivityView[] }) => {
  const end = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    end.current?.scrollIntoView({ block: 'end' });
  }, []);
  return (
    <Box tabIndex={0} sx={{ display: 'flex', flexDirection: 'column', height: '100%', ...hiddenScrollBar }}>
      <Box component="ol" sx={TIMELINE}>
        {activities.map((activity) => (
          <li key={activity.id}>
            <HistoryListItem activity={activity} />
          </li>
        ))}
      </Box>
      <div ref={end} />
    </Box>
  );
};
