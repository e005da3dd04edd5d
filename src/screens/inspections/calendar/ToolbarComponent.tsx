import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import ButtonBase from '@mui/material/ButtonBase';
import ChevronLeft from '@mui/icons-material/ChevronLeft';
import ChevronRight from '@mui/icons-material/ChevronRight';
import Typography from '@mui/material/Typography';
import { motion } from 'motion/react';
import type { ToolbarProps } from 'react-big-calendar';
import { useTexts } from '~/i18n/useTexts';
import { IconButton } from '~/components/lists/items/IconButton';
import { ANIMATION_CONST } from '~/components/theme/ANIMATION_CONST';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import { words } from '../words';
import { bigCalendarHelper } from './bigCalendarHelper';
import type { CalendarItem } from './CalendarItem';
import { NAVIGATE_ACTION_TYPE, VIEW_TYPE } from './constants';

const TABS = [VIEW_TYPE.MONTH, VIEW_TYPE.WEEK, VIEW_TYPE.DAY];
const TAB_PX = 88;
const BAR_PX = 72;

/** Leads through the days, and changes how many are shown. */
export function ToolbarComponent({ label, view, onNavigate, onView }: ToolbarProps<CalendarItem>) {
  const text = useTexts();
  const { PREV, TODAY, NEXT } = NAVIGATE_ACTION_TYPE;
  return (
    <Box
      sx={{
        display: 'grid',
        gridTemplateColumns: '1fr auto 1fr',
        gap: 2,
        alignItems: 'center',
        flex: 'none',
        height: BAR_PX,
        px: 2,
        borderBottom: bigCalendarHelper.isViewDay(view) ? 0 : 1,
        borderColor: 'divider',
      }}
    >
      <Box sx={{ display: 'flex', alignItems: 'center' }}>
        <IconButton
          data-ui-test="prevButton"
          aria-label={words.text('inspectionRequest.earlier')}
          onClick={() => onNavigate(PREV)}
        >
          <ChevronLeft />
        </IconButton>
        <Button data-ui-test="todayButton" onClick={() => onNavigate(TODAY)} sx={{ color: 'text.primary' }}>
          {text('calendarEvent.bigCalendar.today')}
        </Button>
        <IconButton
          data-ui-test="nextButton"
          aria-label={words.text('inspectionRequest.later')}
          onClick={() => onNavigate(NEXT)}
        >
          <ChevronRight />
        </IconButton>
      </Box>
      <Typography variant="subtitle1" component="h2" noWrap sx={{ textTransform: 'capitalize' }}>
        {label}
      </Typography>
      <Box role="group" sx={{ position: 'relative', justifySelf: 'end', display: 'flex' }}>
        <motion.div
          initial={false}
          animate={{ x: TABS.indexOf(view as (typeof TABS)[number]) * TAB_PX }}
          {...ANIMATION_CONST}
          style={{ position: 'absolute', width: TAB_PX, height: '100%' }}
        >
          <Box sx={{ height: '100%', borderRadius: CORNER_RADIUS.SMALL, bgcolor: 'primary.50' }} />
        </motion.div>
        {TABS.map((tab) => (
          <ButtonBase
            key={tab}
            data-ui-test={`${tab}Button`}
            aria-pressed={tab === view}
            onClick={() => onView(tab)}
            sx={{
              width: TAB_PX,
              height: 44,
              borderRadius: CORNER_RADIUS.SMALL,
              typography: 'button',
              color: tab === view ? 'primary.dark' : 'text.secondary',
            }}
          >
            {text(`calendarEvent.bigCalendar.${tab}`)}
          </ButtonBase>
        ))}
      </Box>
    </Box>
  );
}
