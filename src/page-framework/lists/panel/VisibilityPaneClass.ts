import { BasePaneClass } from '../../dom/BasePaneClass';
import type { Elements } from '../../dom/dom';

/** A pane that is shown or hidden without a template binding, and keeps that state when it is redrawn. */
export class VisibilityPaneClass<Scope extends object = Record<string, unknown>> extends BasePaneClass<Scope> {
  private isVisible = true;

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    this.updateVisibility();
  }

  show(): void {
    this.setVisible(true);
  }

  hide(): void {
    this.setVisible(false);
  }

  setVisible(isVisible: boolean): void {
    this.isVisible = isVisible;
    this.updateVisibility();
  }

  isHidden(): boolean {
    return !this.content?.is(':visible');
  }

  updateVisibility(): void {
    this.content?.toggle(this.isVisible);
  }
}
