import { makeDiv } from '../engine/makeDiv';
import { BaseItemToolClass } from './BaseItemToolClass';
import { findAround } from './findAround';

/** A button that opens a list of values. A click on one applies it and deselects the tool. */
export abstract class ListToolClass extends BaseItemToolClass {
  private readonly list = makeDiv('');
  /** Lies over the tool. The tool itself cannot be the button, since a button must not hold others. */
  private readonly opener = makeDiv('list-opener');

  override onToolSelect(): void {
    super.onToolSelect();
    this.showList(true);
  }

  override onToolDeselect(): void {
    super.onToolDeselect();
    this.showList(false);
  }

  override onClick(event: Event): void {
    const item = findAround(event, '.item');
    if (item) this.choose(item.dataset);
  }

  /** Applies the value in the clicked item's `dataset`. */
  protected abstract choose(item: DOMStringMap): void;

  protected addList(name: string, items: readonly HTMLElement[]): void {
    for (const button of [this.opener, ...items]) Object.assign(button, { role: 'button', tabIndex: 0 });
    this.list.className = `tool-el-${name} tool-el-container`;
    this.showList(false);
    this.list.append(makeDiv(`tool-${name}-overflow tools-overflow`), ...items);
    const tool = this.getEl();
    tool.removeAttribute('role');
    tool.removeAttribute('tabindex');
    tool.append(this.opener, this.list);
  }

  private showList(isShown: boolean): void {
    this.list.hidden = !isShown;
    this.opener.ariaExpanded = String(isShown);
    this.closeOnBack(isShown);
  }
}
