import ButtonBase from '@mui/material/ButtonBase';
import { isToday } from 'date-fns';
import type { DateHeaderProps } from 'react-big-calendar';
import { touchArea } from '~/components/theme/sizes/touchArea';

const BADGE_PX = 24;

/** The number of a day in the grid of a month. It opens that day. */
export const DateHeaderComponent = ({ date, label, onDrillDown }: DateHeaderProps) => (
  <ButtonBase
    onClick={onDrillDown}
    sx={{
      ...touchArea,
      minWidth: BADGE_PX,
      height: BADGE_PX,
      borderRadius: '50%',
      typography: 'caption',
      ...(isToday(date) && { bgcolor: 'primary.main', color: 'primary.contrastText' }),
    }}
  >
    {label}
  </ButtonBase>
);
