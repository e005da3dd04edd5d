import type { PageId } from '~/vocabulary/PageId';
import { BasePageClass, type PageOptions } from './BasePageClass';
import { DEFAULT_POPUP_KEY } from './DEFAULT_POPUP_KEY';
import { Popups } from './Popups';
import { PopupPageController } from './PopupPageController';

export interface PopupOptions extends PageOptions {
  /** The pages that the popup opens over; every page when left out. */
  parentPageId?: PageId | readonly PageId[];
  /** The argument of the address that opens the popup, with the popup's id as its value. */
  key?: string;
  /** False for a popup that no address opens. It closes when the address changes. */
  useRoute?: boolean;
  /** Dims the page under the popup. */
  overflow?: boolean;
  closeByClick?: boolean;
  slide?: boolean;
  /** Fixes the popup's position, instead of that of the page under it. */
  fixAsChild?: boolean;
}

export class PopupPageBaseClass<Options extends PopupOptions = PopupOptions> extends BasePageClass<Options> {
  declare private controller: PopupPageController | undefined;

  static createClass(): typeof PopupPageBaseClass {
    return this;
  }

  static createPopupPage(options: PopupOptions): PopupPageBaseClass {
    const page = new this(options);
    if (!page.getPopupInstance()) page.setPopupInstance(new PopupPageController(page, page.getPopups()));
    return page;
  }

  static defaultKey(): string {
    return DEFAULT_POPUP_KEY;
  }

  getPopupInstance(): PopupPageController | undefined {
    return this.controller;
  }

  setPopupInstance(controller: PopupPageController | undefined): void {
    this.controller = controller;
  }

  override isPopup(): boolean {
    return true;
  }

  showPopup(): void {
    this.controller?.showPopup();
  }

  closePopup(): void {
    this.controller?.closePopup();
  }

  /** Called for a tap on the cover. Return false to prevent the default closing. */
  onOveflowClick(): false | void {}

  getPopups(): typeof Popups {
    return Popups;
  }
}
