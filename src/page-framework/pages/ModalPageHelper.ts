import { onTap } from '../dom/onTap';
import { Route } from '../router/Route';
import type { BasePopupPageClass } from './BasePopupPageClass';
import { PageCatcher } from './PageCatcher';

export type ModalPage<Page extends BasePopupPageClass> = Page & { closeModal(): void };

interface Options {
  back?: () => void;
  getLastPage?: () => unknown;
  /** Called when the user closes the popup, in place of `closeModal`. */
  onLeave?: () => void;
}

/** Makes a popup modal: closed by its button or a tap beside it, and never opened by an address alone. */
export function ModalPageHelper<Page extends BasePopupPageClass>(
  page: Page,
  { back = () => Route.back(), getLastPage = PageCatcher.getLastPage, onLeave }: Options = {},
): ModalPage<Page> {
  const prepareDomContent = page.prepareDomContent.bind(page);
  const onOveflowClick = page.onOveflowClick.bind(page);
  const hasAccess = page.hasAccess.bind(page);

  const closeModal = () => {
    if (getLastPage()) back();
    else page.closePopup();
  };
  const leave = onLeave ?? closeModal;

  return Object.assign(page, {
    closeModal,
    prepareDomContent(content: Parameters<Page['prepareDomContent']>[0]) {
      content.addClass('modal-page');
      onTap(content, 'btn-close', leave);
      return prepareDomContent(content);
    },
    onOveflowClick() {
      onOveflowClick();
      leave();
      return false as const;
    },
    hasAccess: () => hasAccess() !== false && page.isShowPopupCalled(),
  });
}
