import { addYears, setMonth } from 'date-fns';
import { dateWords } from '~/kernel/dates/dateWords';
import { dom, type Elements } from '../dom/dom';
import { kvclick } from '../dom/kvclick';
import { followArrows } from '../dom/followArrows';
import { calendarMarkup } from './calendarMarkup';
import { type CalendarState, drawCalendar } from './drawCalendar';
import './calendar.css';

/** A date or a timestamp in milliseconds. 0 and '' mean no date. */
export type PickerTime = Date | number | '' | null | undefined;

export interface DatePickerParams {
  date?: PickerTime;
  minDate?: PickerTime;
  maxDate?: PickerTime;
  /** True by default: pass false to show hours and minutes. */
  doNotShowTime?: boolean;
  /** The user picks a month instead of a day. */
  doNotShowDays?: boolean;
  showTimeOnly?: boolean;
  monthTexts?: readonly string[];
  /** The days to mark in place of the selected one: its week, for instance. */
  customDaysSelector?: (selected: Date) => readonly Date[];
  onChanged?: (date: Date) => unknown;
  onOutOfRange?: (isTooEarly: boolean) => unknown;
}

const COLUMNS = { day: 7, month: 3, hour: 4, min: 2 };
/** The day that represents a picked month. Unlike the 1st, it falls in that month in every time zone. */
const DAY_OF_A_MONTH = 2;

const toBound = (time: PickerTime) => Number(time) || undefined;

/** The calendar of the older pages: days, months, hours and minutes. */
export class kvDatePicker {
  private readonly state: CalendarState = { selected: new Date(), view: new Date() };
  private root?: Elements;
  private announced?: number;

  /** Tap handlers by selector. The first selector that matches the tapped button wins. */
  private readonly taps: Readonly<Record<string, (num: number) => void>> = {
    '.kdp-day-item': (index) => this.pickDay(index + 1),
    '.kdp-month-item': (month) => this.pickMonth(month),
    '.kdp-hour-item': (hour) => this.pickTime((date) => date.setHours(hour)),
    '.kdp-min-item': (minute) => this.pickTime((date) => date.setMinutes(minute)),
    '.kdp-month-navi.kdp-back': () => this.showMonth(setMonth(this.state.view, this.state.view.getMonth() - 1)),
    '.kdp-month-navi.kdp-next': () => this.showMonth(setMonth(this.state.view, this.state.view.getMonth() + 1)),
    '.kdp-year-navi.kdp-back': () => this.showMonth(addYears(this.state.view, -1)),
    '.kdp-year-navi.kdp-next': () => this.showMonth(addYears(this.state.view, 1)),
    '.kdp-month-title': () => this.switchView(true),
    '.kdp-year-title': () => this.switchView(Boolean(this.params.doNotShowDays)),
  };

  constructor(
    element: Elements,
    private readonly params: DatePickerParams = {},
  ) {
    if (element.length !== 1) {
      console.error('kdp-calendar-error: picker does not work with more than one element!');
      return;
    }
    params.doNotShowTime ??= true;
    const { doNotShowTime, doNotShowDays = false, showTimeOnly = false } = params;
    this.root = dom
      .parse(calendarMarkup(this.monthTexts()))
      .toggleClass('kdp-not-touch', !('ontouchstart' in document));
    this.setViewType(doNotShowDays);
    this.setDateBounds(params.minDate, params.maxDate);
    this.setDate(params.date);
    element.toggleClass('kdp-do-not-show-time', doNotShowTime || doNotShowDays);
    element.toggleClass('kdp-show-only-time', showTimeOnly);
    this.root.on('kvclick', (event) => this.onTap(event));
    for (const [kind, columns] of Object.entries(COLUMNS)) followArrows(this.root, `button.kdp-${kind}-item`, columns);
    element.append(this.root);
  }

  setDateBounds(min?: PickerTime, max?: PickerTime): void {
    Object.assign(this.state, { min: toBound(min), max: toBound(max) });
    this.draw();
  }

  clearDateBounds(): void {
    Object.assign(this.state, { min: undefined, max: undefined });
  }

  /** Does not call `onChanged`. Without a value, selects the lower bound, or now if there is none. */
  setDate(value?: PickerTime): void {
    const { min, max } = this.state;
    const wanted = Number(value) || min || Date.now();
    const time = Math.min(Math.max(wanted, min ?? -Infinity), max ?? Infinity);
    Object.assign(this.state, { selected: new Date(time), view: new Date(time) });
    // Picking the previously reported date again must now call `onChanged`.
    this.announced = undefined;
    this.draw();
  }

  getDate(): Date {
    return this.state.selected;
  }

  destroy(): void {
    this.root?.remove();
    this.root = undefined;
  }

  private onTap(event: JQuery.TriggeredEvent): void {
    const button = (event.target as HTMLElement).closest('button');
    const [, react] = Object.entries(this.taps).find(([selector]) => button?.matches(selector)) ?? [];
    react?.(Number(button!.dataset.num));
    if (!button) return;
    event.preventDefault();
    kvclick.allowNext();
  }

  private pickDay(day: number): void {
    const { view, min, max } = this.state;
    const time = new Date(view).setDate(day);
    const isTooEarly = time < (min ?? -Infinity);
    if (isTooEarly || time > (max ?? Infinity)) return void this.params.onOutOfRange?.(isTooEarly);
    this.state.selected.setFullYear(view.getFullYear(), view.getMonth(), day);
    this.announce();
  }

  private pickMonth(month: number): void {
    this.showMonth(setMonth(this.state.view, month));
    if (this.params.doNotShowDays) return this.pickDay(DAY_OF_A_MONTH);
    // Among the months, this one would look chosen, while "Apply" takes the day that was selected before.
    this.switchView(false);
  }

  private pickTime(change: (date: Date) => void): void {
    change(this.state.selected);
    change(this.state.view);
    this.announce();
  }

  private showMonth(view: Date): void {
    this.state.view = view;
    this.draw();
  }

  private switchView(isYear: boolean): void {
    this.setViewType(isYear);
    this.root?.find(isYear ? '.kdp-year-title' : '.kdp-month-title').trigger('focus');
  }

  private setViewType(isYear: boolean): void {
    this.root?.toggleClass('kdp-view-type-months', isYear).toggleClass('kdp-view-type-days', !isYear);
  }

  private announce(): void {
    this.draw();
    const time = this.state.selected.getTime();
    if (time === this.announced) return;
    this.announced = time;
    this.params.onChanged?.(new Date(time));
  }

  private draw(): void {
    const { selected } = this.state;
    if (!this.root) return;
    drawCalendar(this.root, this.state, this.monthTexts(), this.params.customDaysSelector?.(selected) ?? [selected]);
  }

  private monthTexts(): readonly string[] {
    return this.params.monthTexts ?? dateWords.en.month;
  }
}
