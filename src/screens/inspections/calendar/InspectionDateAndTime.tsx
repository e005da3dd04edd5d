import Box from '@mui/material/Box';
import { observer } from 'mobx-react-lite';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { DatePicker } from '~/components/pickers/DatePicker';
import { TimePicker } from '~/components/pickers/TimePicker';
import { words } from '../words';
import type { DateErrors } from './DateErrors';
import type { InspectionPlan } from './InspectionPlan';

const errorOf = (errors: DateErrors, field: keyof DateErrors) => ({
  error: field in errors,
  helperText: errors[field],
});

/** The day, the beginning and the end of an inspection as fields. */
export const InspectionDateAndTime = observer(
  ({ plan, isTabletScreen }: { plan: InspectionPlan; isTabletScreen: boolean }) => {
    const { startTime, endTime, errorMessages } = plan;
    return (
      <Box sx={{ display: 'grid', gridTemplateColumns: isTabletScreen ? '1fr 1fr' : '1fr', gap: 2 }}>
        <Box sx={{ display: 'grid', gridColumn: '1 / -1' }}>
          <DatePicker
            uiTestId="dateInput"
            label={words.text('inspectionRequest.dateLabel')}
            placeholder={words.text('inspectionRequest.datePlaceholder')}
            value={plan.shownDay}
            minDate={DateUtils.getTimeForDate()}
            onChange={(day) => DateUtils.isValidDate(day) && plan.setDay(day)}
            onBlur={({ target }) => plan.leaveDay(target.value)}
            {...errorOf(errorMessages, 'appointmentDate')}
          />
        </Box>
        <TimePicker
          uiTestId="startTimeInput"
          label={words.text('inspectionRequest.timeStartLabel')}
          placeholder={words.text('inspectionRequest.timeStartPlaceholder')}
          value={startTime}
          maxTime={endTime}
          onChange={plan.setStartTime}
          {...errorOf(errorMessages, 'startTime')}
        />
        <TimePicker
          uiTestId="endTimeInput"
          label={words.text('inspectionRequest.timeEndLabel')}
          placeholder={words.text('inspectionRequest.timeEndPlaceholder')}
          value={endTime}
          minTime={startTime}
          onChange={plan.setEndTime}
          {...errorOf(errorMessages, 'endTime')}
        />
      </Box>
    );
  },
);
