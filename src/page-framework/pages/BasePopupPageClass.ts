import { type PopupOptions, PopupPageBaseClass } from './PopupPageBaseClass';
import { PopupPageController } from './PopupPageController';

/** The base of the popups. */
export class BasePopupPageClass<Options extends PopupOptions = PopupOptions> extends PopupPageBaseClass<Options> {
  constructor(options: Options) {
    super(options);
    this.setPopupInstance(new PopupPageController(this, this.getPopups()));
  }

  override _draw(): void {
    super._draw();
    this.content?.addClass('kv-page-popup');
  }

  /** Scrolls with the document: the position that is kept is that of the page under it. */
  override _storeTopPos(): void {}

  override _restoreTopPos(): void {}

  /** Whether the app has opened the popup, and not an address from outside. */
  isShowPopupCalled(): boolean {
    return Boolean(this.getPopupInstance()?.isShowCalled);
  }
}
