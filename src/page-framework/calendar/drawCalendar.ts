import { getDaysInMonth, isSameMonth, startOfDay } from 'date-fns';
import type { Elements } from '../dom/dom';
import { MINUTE_STEP } from './MINUTE_STEP';

export interface CalendarState {
  selected: Date;
  /** The month and year being shown, with the time of day of `selected`. */
  view: Date;
  min?: number;
  max?: number;
}

/** Marks the chosen cells of a kind. The Tab key stops at one cell only; the arrows reach the others. */
function mark(root: Elements, kind: string, chosen: readonly number[]): void {
  const cells = root.find(`button.kdp-${kind}-item`);
  cells.each((_, cell) => {
    const num = Number(cell.dataset.num);
    cell.classList.toggle(`kdp-active-${kind}`, chosen.includes(num));
    cell.ariaPressed = String(chosen.includes(num));
    cell.tabIndex = num === (chosen[0] ?? 0) ? 0 : -1;
  });
}

/** Shows a state in the elements of a calendar. */
export function drawCalendar(
  root: Elements,
  { selected, view, min, max }: CalendarState,
  monthTexts: readonly string[],
  activeDays: readonly Date[],
): void {
  const [year, month] = [view.getFullYear(), view.getMonth()];
  root.find('.kdp-month-title').text(`${monthTexts[month]} ${year}`);
  root.find('.kdp-year-title').text(year);

  const layout = (8 - new Date(year, month, 1).getDay()) % 7;
  const classes = `kdp-fake-day-${layout} kdp-weeks-split-${layout} kdp-month-days-${getDaysInMonth(view)}`;
  root.find('.kdp-month-container').attr('class', `kdp-month-container ${classes}`);

  const days = activeDays.filter((date) => isSameMonth(date, view)).map((date) => date.getDate() - 1);
  mark(root, 'day', days);
  // Not the shown month: after a step to another year, it would look chosen there, too.
  mark(root, 'month', selected.getFullYear() === year ? [selected.getMonth()] : []);
  mark(root, 'hour', [selected.getHours()]);
  mark(root, 'min', [selected.getMinutes() - (selected.getMinutes() % MINUTE_STEP)]);

  root.find('button.kdp-day-item').each((index, cell) => {
    const day = new Date(year, month, index + 1);
    const isUnavailable = Boolean((min && day < startOfDay(min)) || (max && day > startOfDay(max)));
    cell.classList.toggle('kdp-unavailable-day', isUnavailable);
    cell.ariaDisabled = String(isUnavailable);
  });
}
