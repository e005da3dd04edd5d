import { makeDiv } from '../engine/makeDiv';
import { BaseToolClass } from './BaseToolClass';
import type { ToolParams } from './ToolParams';

/** Tools that share one button, which shows the one that was chosen last and opens the list of all. */
export class BaseToolGroupClass extends BaseToolClass {
  static readonly GROUP_CSS = 'tool-group';

  declare private indicator: HTMLElement;
  declare private container: HTMLElement;
  declare private chosen: string;

  override defineParams(params: ToolParams): void {
    super.defineParams(params);
    const { GROUP_CSS } = BaseToolGroupClass;
    const button = this.getEl();
    this.indicator = makeDiv('');
    this.container = makeDiv('group-container', makeDiv('group-overflow'));
    button.classList.add('tool-el', GROUP_CSS);
    if (!params.el) button.classList.add(`${GROUP_CSS}-${params.name}`);
    button.dataset.toolname = params.name;
    Object.assign(this.indicator, { role: 'button', tabIndex: 0 });
    button.append(this.indicator, this.container);
    this.setIndicator('');
    this.setDefaultTool();
  }

  append(button: HTMLElement): void {
    this.container.append(button);
  }

  override onToolSelect(): void {
    this.showList(true);
  }

  override onToolDeselect(): void {
    this.setIndicator(this.chosen);
  }

  /** Returns the name of the chosen child, or '' if none was chosen. */
  getSelectedChildTool(): string {
    return this.chosen;
  }

  /** Makes a child the chosen one, and closes the list. */
  setIndicator(name: string): void {
    this.chosen = name === this.name() ? '' : name;
    this.indicator.className = name ? `group-indicator tool-el-${name}` : 'group-indicator';
    this.showList(false);
    this.updateChildState();
  }

  override isGroup(): this is BaseToolGroupClass {
    return true;
  }

  override canDeselectOutside(): boolean {
    return true;
  }

  setDefaultTool(): void {
    if (this.params.childDefaulTool) this.setIndicator(this.params.childDefaulTool);
  }

  updateChildState(): void {
    this.getEl().classList.toggle('group-is-used-tool', Boolean(this.chosen));
  }

  private showList(isShown: boolean): void {
    // The focus returns to the button that has opened the list.
    if (this.container.contains(document.activeElement)) this.indicator.focus();
    this.container.hidden = !isShown;
    this.indicator.ariaExpanded = String(isShown);
    this.closeOnBack(isShown);
  }
}
