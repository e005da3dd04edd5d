/*
 * Calls its click listeners on a tap while it is enabled. That flag lives in the scope, whereas
 * being shown or hidden is a separate state kept by the base class.
 */
import { ListenersCollectionClass } from '~/kernel/base/ListenersCollectionClass';
import type { PaneOptions } from '../../dom/BasePaneClass';
import type { Elements } from '../../dom/dom';
import { onOwnTap } from '../../dom/onOwnTap';
import { VisibilityPaneClass } from './VisibilityPaneClass';

interface PanelButtonScope {
  isEnabled: boolean;
}

export interface PanelButtonOptions extends PaneOptions<PanelButtonScope> {
  onClick?: () => unknown;
}

/** A button of the panel above a list. */
export class PanelButtonClass extends VisibilityPaneClass<PanelButtonScope> {
  private readonly listeners = new ListenersCollectionClass({ click: true });

  override defineScope(): PanelButtonScope {
    return { isEnabled: true };
  }

  /**
   * Adds nothing at run time; it narrows the options to those of a button.
   */
  override init(options: PanelButtonOptions = {}): void {
    super.init(options);
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    onOwnTap(content, () => {
      // Checked at each tap, so enable and disable take effect without binding the element again.
      // A tap on a disabled button is dropped, not kept for later.
      if (this.isEnabled()) this.listeners.callAll('click');
    });
  }

  onClick(listener?: () => unknown): void {
    this.listeners.add('click', listener);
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
