import { onTap } from '../dom/onTap';
import { Route } from '../router/Route';
import type { BasePopupPageClass } from './BasePopupPageClass';
import { PageCatcher } from './PageCatcher';

export type ModalPage<Page extends BasePopupPageClass> = Page & { closeModal(): void };

/** Makes a popup modal: closed by its button or a tap beside it, and never opened by an address alone. */
export function ModalPageHelper<Page extends BasePopupPageClass>(
  page: Page,
  { back, getLastPage } = { back: () => Route.back(), getLastPage: PageCatcher.getLastPage },
): ModalPage<Page> {
  const prepareDomContent = page.prepareDomContent.bind(page);
  const onOveflowClick = page.onOveflowClick.bind(page);
  const hasAccess = page.hasAccess.bind(page);

  const closeModal = () => {
    if (getLastPage()) back();
    else page.closePopup();
  };

  return Object.assign(page, {
    closeModal,
    prepareDomContent(content: Parameters<Page['prepareDomContent']>[0]) {
      content.addClass('modal-page');
      onTap(content, 'btn-close', closeModal);
      return prepareDomContent(content);
    },
    onOveflowClick() {
      onOveflowClick();
      closeModal();
      return false as const;
    },
    hasAccess: () => hasAccess() !== false && page.isShowPopupCalled(),
  });
}
