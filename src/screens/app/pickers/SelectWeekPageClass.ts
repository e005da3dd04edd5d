import type { Elements } from '~/page-framework/dom/dom';
import { SelectWeekMonthClass, TYPE_WEEK } from '~/components/older-pages/SelectWeekMonthClass';
import { PickerPage } from './PickerPage';

/** Sunday is 0, Monday 1. */
type WeekDay = ReturnType<SelectWeekMonthClass['getSelected']>;

export class SelectWeekPageClass extends PickerPage {
  private readonly list = new SelectWeekMonthClass({ type: TYPE_WEEK });
  private day: WeekDay = null;

  constructor() {
    super('select-week', 51.5, 'select-date');
  }

  setWeekDay(day: WeekDay): void {
    this.list.setSelected(day);
    this.day = day;
  }

  getWeekDay(): WeekDay {
    return this.day;
  }

  override prepareDomContent(content: Elements): void {
    super.prepareDomContent(content);
    this.list.draw(content.find('.select-date-week'));
  }

  protected override apply(): void {
    this.day = this.list.getSelected();
  }

  protected override cancel(): void {
    this.list.setSelected(this.day);
  }
}
