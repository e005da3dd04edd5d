import type { DatePickerParams } from '~/page-framework/calendar/kvDatePicker';
import { SelectTimeEvents } from '~/vocabulary/events/pages/SelectTimeEvents';
import { CalendarPage, type CalendarPageOptions } from './CalendarPage';

export class SelectTimePageClass extends CalendarPage<CalendarPageOptions> {
  protected override readonly events = SelectTimeEvents;

  constructor() {
    super('select-time', 51);
  }

  protected override calendarParams(): DatePickerParams {
    return { showTimeOnly: true, doNotShowTime: false };
  }
}
