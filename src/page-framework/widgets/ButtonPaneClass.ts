import { ListenersCollectionClass } from '~/kernel/base/ListenersCollectionClass';
import { BasePaneClass, type PaneOptions } from '../dom/BasePaneClass';
import type { Elements } from '../dom/dom';
import { onOwnTap } from '../dom/onOwnTap';

export interface ButtonOptions<Scope extends object> extends PaneOptions<Scope> {
  onClick?: () => unknown;
}

export class ButtonPaneClass<Scope extends object = Record<string, unknown>> extends BasePaneClass<Scope> {
  private readonly listeners = new ListenersCollectionClass({ click: true });

  override init({ onClick }: ButtonOptions<Scope> = {}): void {
    super.init();
    this.onClick(onClick);
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    onOwnTap(content, () => this.listeners.callAll('click'));
  }

  onClick(listener?: () => unknown): void {
    this.listeners.add('click', listener);
  }
}
