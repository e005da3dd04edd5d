import { makeDiv } from '../engine/makeDiv';
import { BaseItemToolClass } from './BaseItemToolClass';
import { findAround } from './findAround';

/** A button that opens a list of values. A click on one applies it and deselects the tool. */
export abstract class ListToolClass extends BaseItemToolClass {
  private readonly list = makeDiv('');

  override onToolSelect(): void {
    super.onToolSelect();
    this.list.hidden = false;
  }

  override onToolDeselect(): void {
    super.onToolDeselect();
    this.list.hidden = true;
  }

  override onClick(event: Event): void {
    const item = findAround(event, '.item');
    if (item) this.choose(item.dataset);
  }

  /** Applies the value in the clicked item's `dataset`. */
  protected abstract choose(item: DOMStringMap): void;

  protected addList(name: string, items: readonly HTMLElement[]): void {
    for (const item of items) Object.assign(item, { role: 'button', tabIndex: 0 });
    this.list.className = `tool-el-${name} tool-el-container`;
    this.list.hidden = true;
    this.list.append(makeDiv(`tool-${name}-overflow tools-overflow`), ...items);
    this.getEl().role = 'group';
    this.getEl().append(this.list);
  }
}
