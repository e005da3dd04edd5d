import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import type { DatePickerParams, PickerTime } from '~/page-framework/calendar/kvDatePicker';
import type { Elements } from '~/page-framework/dom/dom';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { SelectDateMonths } from '~/components/older-pages/SelectDateMonths';
import { SelectDateEvents } from '~/vocabulary/events/pages/SelectDateEvents';
import { CalendarPage, type CalendarPageOptions } from './CalendarPage';

export interface SelectDateOptions extends CalendarPageOptions {
  /** The value becomes the start of its day. */
  isStartDate?: boolean;
  /** The value becomes the end of its day. */
  isEndDate?: boolean;
  /** Inclusive: the whole of both days is allowed. */
  dateBounds?: { min?: PickerTime; max?: PickerTime };
  outOfBoundsMessages?: { msgErrDateIsTooBig?: string; msgErrDateIsTooSmall?: string };
}

export class SelectDatePageClass extends CalendarPage<SelectDateOptions> {
  protected override readonly events = SelectDateEvents;
  private readonly scope = { errorMessage: '' };
  private bounds: Pick<DatePickerParams, 'minDate' | 'maxDate'> = {};
  private watcher?: ScopeWatcher;

  constructor() {
    super('select-date', 50);
  }

  /** Always resets the bounds: the browser's back button skips `leave`, which would have cleared them. */
  override preparePage(value: PickerTime, options: SelectDateOptions = {}): void {
    this.setBounds(options.dateBounds);
    super.preparePage(value, options);
  }

  override prepareDomContent(content: Elements): void {
    this.watcher?.destroy();
    this.watcher = watchScope(content, this.scope);
    super.prepareDomContent(content);
  }

  protected override calendarParams(): DatePickerParams {
    return {
      ...this.bounds,
      monthTexts: SelectDateMonths(),
      onOutOfRange: (isTooEarly) => {
        const { msgErrDateIsTooSmall = '', msgErrDateIsTooBig = '' } = this.opening.outOfBoundsMessages ?? {};
        this.scope.errorMessage = isTooEarly ? msgErrDateIsTooSmall : msgErrDateIsTooBig;
      },
    };
  }

  protected override normalise(value: Date | number): Date | number {
    if (this.opening.isStartDate) return TimeProcessor.getDayStart(value);
    return this.opening.isEndDate ? TimeProcessor.getDayEnd(value) : value;
  }

  protected override onChanged(date: Date): void {
    super.onChanged(date);
    this.scope.errorMessage = '';
  }

  protected override leave(): void {
    super.leave();
    this.setBounds();
  }

  private setBounds({ min, max }: SelectDateOptions['dateBounds'] = {}): void {
    this.bounds = { minDate: min && TimeProcessor.getDayStart(min), maxDate: max && TimeProcessor.getDayEnd(max) };
    this.calendar?.setDateBounds(this.bounds.minDate, this.bounds.maxDate);
    this.scope.errorMessage = '';
  }
}
