import { eachDayOfInterval, endOfMonth, startOfMonth } from 'date-fns';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { midnight } from '~/kernel/dates/midnight';
import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { type DatePickerParams, kvDatePicker } from '~/page-framework/calendar/kvDatePicker';
import type { Elements } from '~/page-framework/dom/dom';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { SelectDateMonths } from '~/components/older-pages/SelectDateMonths';
import { toPeriod } from '../dayFilters';
import { PaneFilterValueClass, type StoredValue } from './FilterValueClass';

const formatDay = (time: number) => TimeProcessor.format(time, 'dd.mm.yyyy');
/** The first time of a stored value, which may be a period. */
const startOf = (value: StoredValue) => Number(String(value).split(',')[0]);

/** A calendar. No day is marked before one is picked. */
abstract class DateFilterValueClass extends PaneFilterValueClass {
  protected readonly calendar: DatePickerParams = {};
  private value: StoredValue = '';
  private pane?: Elements;
  private picker?: kvDatePicker;

  protected abstract toStored(picked: Date): StoredValue;

  toViewValue(value: StoredValue): string {
    return value ? formatDay(startOf(value)) : '';
  }

  getValue(): StoredValue {
    return this.value;
  }

  setValue(value: StoredValue): void {
    this.picker?.setDate(startOf(value));
    this.take(value);
  }

  protected override updateContent(element: Elements): void {
    this.pane = element.addClass('filter-calendar');
    this.picker = new kvDatePicker(element, {
      ...this.calendar,
      monthTexts: SelectDateMonths(),
      onChanged: (date) => this.take(this.toStored(date)),
    });
  }

  private take(value: StoredValue): void {
    this.value = value;
    this.pane?.toggleClass('is-unpicked', !value);
  }
}

/** From the start of a day. */
export class BeginDateFilterValueClass extends DateFilterValueClass {
  protected override toStored = (date: Date): number => midnight(date);
}

/** Up to the end of a day. */
export class EndDateFilterValueClass extends DateFilterValueClass {
  protected override toStored = (date: Date): number => DateUtils.getEndOfDay(date);
}

/** The setting of the current place, or else of the nearest place above it that has one. */
function findFirstDayOfWeek(): number | undefined {
  let found: number | undefined;
  ProjectsCollection.walkToRoot(ProjectsCollection.getCurrentParentId(), ({ startDayOfWeek }) => {
    if (typeof startDayOfWeek === 'number') found ??= startDayOfWeek;
  });
  return found;
}

function weekOf(day: Date) {
  const firstDay = findFirstDayOfWeek();
  return { start: DateUtils.getStartOfWeek(day, firstDay), end: DateUtils.getEndOfWeek(day, firstDay) };
}

/** The week of the picked day. */
export class WeekFilterValueClass extends DateFilterValueClass {
  protected override readonly calendar: DatePickerParams = {
    customDaysSelector: (day) => eachDayOfInterval(weekOf(day)),
  };

  override toViewValue(value: StoredValue): string {
    if (!value) return '';
    const [start, end] = String(value).split(',').map(Number);
    return `${TimeProcessor.format(start, 'dd.mm')} - ${formatDay(end!)}`;
  }

  protected override toStored = (date: Date): string => {
    const { start, end } = weekOf(date);
    return toPeriod(start, end);
  };
}

export class MonthFilterValueClass extends DateFilterValueClass {
  protected override readonly calendar: DatePickerParams = { doNotShowDays: true };

  override toViewValue(value: StoredValue): string {
    if (!value) return '';
    const start = new Date(startOf(value));
    return `${SelectDateMonths()[start.getMonth()]} ${start.getFullYear()}`;
  }

  protected override toStored = (date: Date): string =>
    toPeriod(startOfMonth(date).getTime(), endOfMonth(date).getTime());
}
