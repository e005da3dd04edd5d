import type { Elements } from '../dom/dom';
import { type DropDownParams, DropDownSelectClass } from './DropDownSelectClass';
import type { SelectOption } from './OptionListClass';

/** The drop-down select of a page. Selects of one name share their choice, across pages too. */
export class DropDownSelectHost<Option extends SelectOption = SelectOption> {
  constructor(protected readonly select = new DropDownSelectClass<Option>()) {}

  init(params: DropDownParams<Option>): void {
    this.select.init(params);
  }

  prepareContent(content: Elements): void {
    this.select.prepareContent(content);
  }

  getSelectedOption(): Option | undefined {
    return this.select.getSelectedOption();
  }

  onShow(): void {
    this.select.hideDropDownList();
    this.select.updateCurrentSelect();
  }
}
