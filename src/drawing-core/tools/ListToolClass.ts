import { makeDiv } from '../engine/makeDiv';
import { BaseItemToolClass } from './BaseItemToolClass';
import { findAround } from './findAround';

/** A button that opens a list of values; a click on one takes it and puts the tool away. */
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

  /** Takes the value that the clicked item carries. */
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
