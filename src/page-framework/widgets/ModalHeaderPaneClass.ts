import { ListenersCollectionClass } from '~/kernel/base/ListenersCollectionClass';
import { BasePaneClass, type PaneOptions } from '../dom/BasePaneClass';
import type { Elements } from '../dom/dom';
import { onOwnTap } from '../dom/onOwnTap';

export interface ModalHeaderScope {
  /** A translation key or plain text. */
  title: string;
  useBack: boolean;
}

export interface ModalHeaderOptions extends PaneOptions<ModalHeaderScope> {
  onBackClick?: () => unknown;
  onCloseClick?: () => unknown;
}

/** The head of a modal page: back, title, close. */
export class ModalHeaderPaneClass extends BasePaneClass<ModalHeaderScope> {
  private readonly listeners = new ListenersCollectionClass({ backClick: true, closeClick: true });

  override defineScope(): ModalHeaderScope {
    return { title: '', useBack: false };
  }

  override init(options: ModalHeaderOptions = {}): void {
    super.init(options);
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    onOwnTap(content?.find('.back-action'), () => {
      if (this.scope.useBack) this.listeners.callAll('backClick');
    });
    onOwnTap(content?.find('.btn-close'), () => this.listeners.callAll('closeClick'));
  }

  setTitle(key: string): void {
    this.scope.title = key;
  }

  setBackEnabled(isEnabled: boolean): void {
    this.scope.useBack = isEnabled;
  }

  onBackClick(listener?: () => unknown): void {
    this.listeners.add('backClick', listener);
  }

  onCloseClick(listener?: () => unknown): void {
    this.listeners.add('closeClick', listener);
  }
}
