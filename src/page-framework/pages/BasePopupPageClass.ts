import { type PopupOptions, PopupPageBaseClass } from './PopupPageBaseClass';
import { PopupPageController } from './PopupPageController';

export class BasePopupPageClass<Options extends PopupOptions = PopupOptions> extends PopupPageBaseClass<Options> {
  constructor(options: Options) {
    super(options);
    this.setPopupInstance(new PopupPageController(this, this.getPopups()));
  }

  override _draw(): void {
    super._draw();
    this.content?.addClass('kv-page-popup');
  }

  /** Does nothing: a popup scrolls with the document, and the stored position belongs to the page under it. */
  override _storeTopPos(): void {}

  override _restoreTopPos(): void {}

  /** True if the popup was opened by `showPopup`, and not by a typed or linked address. */
  isShowPopupCalled(): boolean {
    return Boolean(this.getPopupInstance()?.isShowCalled);
  }
}
