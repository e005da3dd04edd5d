import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import type { Elements } from '~/page-framework/dom/dom';
import { drawTemplate } from '~/page-framework/dom/drawTemplate';
import { onTap } from '~/page-framework/dom/onTap';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { SelectDateMonths } from './SelectDateMonths';

export const TYPE_WEEK = 'week';
export const TYPE_MONTH = 'month';

/** Days count from Sunday (0), months from January (0). '' means that the user has deselected. */
type Choice = number | '' | null;

export interface SelectWeekMonthParams {
  type?: typeof TYPE_WEEK | typeof TYPE_MONTH;
  onSelect?: (value: Choice) => unknown;
}

const SELECTED = 'select-wm-selected';
/** The rows of a week begin with Monday. */
const WEEK = [1, 2, 3, 4, 5, 6, 0];

/** A list of week days, or of months, to choose one from. */
export class SelectWeekMonthClass {
  private choice: Choice = null;
  private element?: Elements;
  private watcher?: ScopeWatcher;

  constructor(private readonly params: SelectWeekMonthParams = {}) {}

  draw(container: Elements): void {
    this.destroy();
    this.element = drawTemplate('select-week-month');
    this.watcher = watchScope(this.element, { list: this.titles().map((title) => ({ title })) });
    onTap(this.element, 'def-item', (row) => this.onRowTap(row));
    this.mark();
    container.append(this.element);
  }

  setSelected(value: unknown): void {
    if (value === null || value === undefined || value === '') this.choice = null;
    else if (Number(value) >= 0) this.choice = Number(value);
    else return;
    this.mark();
  }

  getSelected(): Choice {
    return this.choice;
  }

  destroy(): void {
    this.watcher?.destroy();
    this.element?.remove();
    this.element = undefined;
  }

  private get isWeek(): boolean {
    return (this.params.type ?? TYPE_WEEK) === TYPE_WEEK;
  }

  private titles(): string[] {
    return this.isWeek ? WEEK.map((day) => TimeProcessor.translateWord(`week.${day}`)) : SelectDateMonths();
  }

  private onRowTap(row: Elements): void {
    const value = this.isWeek ? WEEK[row.index()]! : row.index();
    this.choice = row.hasClass(SELECTED) ? '' : value;
    this.mark();
    this.params.onSelect?.(this.choice);
  }

  private mark(): void {
    const rows = this.element?.find('.def-item').removeClass(SELECTED).attr('aria-selected', 'false');
    if (typeof this.choice !== 'number') return;
    const index = this.isWeek ? WEEK.indexOf(this.choice) : this.choice;
    if (index >= 0) rows?.eq(index).addClass(SELECTED).attr('aria-selected', 'true');
  }
}
