/*
 * Keeps a chosen date or time apart from what the calendar widget currently displays. The calling
 * page passes a value in through `preparePage`; the user's picks stay in the widget until `apply`
 * stores them, and `getDate` returns the stored value. Subclasses supply the events, the widget's
 * parameters and, if needed, a way to normalise values.
 */
import { Broadcast } from '~/kernel/base/Broadcast';
import { type DatePickerParams, kvDatePicker, type PickerTime } from '~/page-framework/calendar/kvDatePicker';
import type { Elements } from '~/page-framework/dom/dom';
import type { SelectDateEvents } from '~/vocabulary/events/pages/SelectDateEvents';
import { PickerPage } from './PickerPage';

export interface CalendarPageOptions {
  /** False hides the button that empties the value. */
  showClear?: boolean;
}

/** What the pickers of a day and of a time share. */
export abstract class CalendarPage<Options extends CalendarPageOptions> extends PickerPage {
  /** The options passed to `preparePage`, kept until the page is hidden. */
  protected opening: Partial<Options> = {};
  protected calendar?: kvDatePicker;
  protected abstract readonly events: typeof SelectDateEvents;
  /**
   * The stored value, not the one being picked. It may be set before the calendar exists and is
   * then handed over in `prepareDomContent`.
   */
  private value: PickerTime = '';

  /**
   * To be called before the page is shown, as `onShow` reads the options.
   */
  preparePage(value: PickerTime, options: Partial<Options> = {}): void {
    this.opening = options;
    this.setDate(value);
  }

  setDate(value: PickerTime): void {
    // The empty value skips `normalise`, which accepts just dates and numbers.
    this.value = value && this.normalise(value);
    this.calendar?.setDate(value);
  }

  /** Returns '' after "clear". */
  getDate(): PickerTime {
    return this.value;
  }

  override prepareDomContent(content: Elements): void {
    super.prepareDomContent(content);
    // Stores the empty value and leaves at once, without passing through `apply`.
    this.onButton(content, 'btn-clear', () => this.setDate(''));
    this.calendar?.destroy();
    // `date` and `onChanged` stand after the spread, so a subclass can't replace them through
    // `calendarParams`.
    this.calendar = new kvDatePicker(content.find('.select-date-el'), {
      ...this.calendarParams(),
      date: this.value,
      onChanged: (date) => this.onChanged(date),
    });
  }

  override onShow(): void {
    this.content?.find('.btn-clear').toggleClass('tq-hide', this.opening.showClear === false);
  }

  override onHide(): void {
    // The options hold for one opening, so a hidden clear button doesn't carry over to the next
    // caller.
    this.opening = {};
  }

  protected abstract calendarParams(): DatePickerParams;

  /**
   * `cancel` passes the stored value through here again, so an override has to leave its own
   * results unchanged.
   */
  protected normalise(value: Date | number): Date | number {
    return value;
  }

  /**
   * Only announces the pick. The stored value stays as it is, which is what lets `cancel` return
   * to it.
   */
  protected onChanged(date: Date): void {
    Broadcast.trig(this.events.onChanged, date);
  }

  protected override apply(): void {
    const date = this.calendar?.getDate();
    // Stored before the event, so that a listener calling `getDate` gets the new value. With no
    // date picked, '' is stored and the event carries undefined.
    this.setDate(date?.getTime() ?? '');
    Broadcast.trig(this.events.onApply, date);
  }

  protected override cancel(): void {
    this.setDate(this.value);
  }
}
