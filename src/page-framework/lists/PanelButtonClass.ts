import type { PaneOptions } from '../dom/BasePaneClass';
import type { Elements } from '../dom/dom';
import { kvclick } from '../dom/kvclick';
import { VisibilityPaneClass } from './VisibilityPaneClass';

interface PanelButtonScope {
  isEnabled: boolean;
}

export interface PanelButtonOptions extends PaneOptions<PanelButtonScope> {
  onClick?: () => unknown;
}

/** A button of the panel above a list. */
export class PanelButtonClass extends VisibilityPaneClass<PanelButtonScope> {
  private click?: () => unknown;

  override defineScope(): PanelButtonScope {
    return { isEnabled: true };
  }

  override init(options: PanelButtonOptions = {}): void {
    super.init(options);
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    content?.on('kvclick', (event) => {
      event.preventDefault();
      event.stopPropagation();
      kvclick.imPrevent();
      if (this.isEnabled()) this.click?.();
    });
  }

  onClick(listener?: () => unknown): void {
    this.click = listener;
  }

  enable(): void {
    this.setEnabled(true);
  }

  disable(): void {
    this.setEnabled(false);
  }

  setEnabled(isEnabled: boolean): void {
    this.scope.isEnabled = isEnabled;
  }

  isEnabled(): boolean {
    return this.scope.isEnabled;
  }
}
