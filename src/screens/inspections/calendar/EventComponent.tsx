import Box from '@mui/material/Box';
import type { EventProps } from 'react-big-calendar';
import { clampLines } from '~/components/theme/clampLines';
import type { CalendarItem } from './CalendarItem';

const LINE_PX = 20;
/** Taken by the times and the padding, px. */
const REST_PX = 24;

const linesOf = ({ height }: CalendarItem) => Math.max(1, Math.floor(((height || 0) - REST_PX) / LINE_PX));

/** The title of an item, in as many lines as it has room for. */
export const EventComponent = ({ event }: EventProps<CalendarItem>) => (
  <Box
    className="title"
    sx={{
      ...clampLines(1),
      color: event.isOwner ? 'primary.dark' : 'info.dark',
      typography: 'body2',
      lineHeight: `${LINE_PX}px`,
      hyphens: 'auto',
    }}
    style={{ WebkitLineClamp: linesOf(event) }}
  >
    {event.title}
  </Box>
);
