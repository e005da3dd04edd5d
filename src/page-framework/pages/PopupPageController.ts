import { makeLogger } from '~/kernel/base/makeLogger';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import type { PageId } from '~/vocabulary/PageId';
import type { Elements } from '../dom/dom';
import { Route } from '../router/Route';
import { attempt } from './attempt';
import { DEFAULT_POPUP_KEY } from './DEFAULT_POPUP_KEY';
import type { BasePageClass } from './BasePageClass';
import { Overflow } from './Overflow';
import type { PopupPageBaseClass } from './PopupPageBaseClass';
import type { PopupsClass } from './Popups';

const logger = makeLogger('popup');

/** Opens and closes one popup: through the address where it can, so that a step back closes it. */
export class PopupPageController {
  readonly id: PageId;
  readonly key: string;
  readonly useRoute: boolean;
  readonly parentPageIds: readonly PageId[];
  isShowCalled = false;
  private isOpen = false;
  /** True while the popup slides out. */
  private isLeaving = false;
  private cover: Overflow | undefined;
  /** The page under the cover. It is made inert, so that the keyboard cannot reach it either. */
  private covered: HTMLElement | undefined;
  private opener: Element | null = null;
  private stopListening = () => {};
  private stopAwaitingBack = () => {};

  constructor(
    readonly page: PopupPageBaseClass,
    private readonly popups: PopupsClass,
  ) {
    const { parentPageId = [], key = DEFAULT_POPUP_KEY, useRoute = true } = page.options;
    this.id = page.getPageId();
    this.parentPageIds = [parentPageId].flat();
    this.key = key;
    this.useRoute = useRoute;
    const onSwitchEnd = page.onSwitchEnd.bind(page);
    page.onSwitchEnd = (isIn) => {
      if (!isIn) this.onClose();
      onSwitchEnd(isIn);
    };
    this.followAddress();
    popups.add(this);
  }

  /** The cover under the popup, once it has been shown. */
  overflow(): Overflow | undefined {
    return this.cover;
  }

  canShow(): boolean {
    return (!this.isOpen || this.isLeaving) && this.popups.auth.check(this.id);
  }

  isOver(page: BasePageClass | undefined): boolean {
    return Boolean(page) && (!this.parentPageIds.length || this.parentPageIds.includes(page!.id));
  }

  showPopup(): void {
    const { navigation, commander } = this.popups;
    if (!this.isOver(navigation.getCurrentPage())) {
      logger.error('trying to show popup with different parentPageId');
      return;
    }
    if (!this.page.shown) this.isShowCalled = true;
    if (!this.useRoute) return this.showPagePopup();
    const isNamed = commander.getKey(this.key) === this.id;
    if (isNamed && this.page.shown) return this.popups.open(this);
    // A restarted app opens the last address, but not every popup in it. A step back would then leave the page.
    if (isNamed) commander.removeKey(this.key);
    commander.setKey(this.key, this.id);
  }

  closePopup(): void {
    const { commander } = this.popups;
    if (this.useRoute && commander.getKey(this.key) === this.id) commander.removeKey(this.key);
    else this.closePagePopup();
  }

  showPagePopup(): void {
    const { navigation, auth } = this.popups;
    if (!this.canShow()) {
      logger.warn(auth.check(this.id) ? `popup "${this.id}" already working...` : `no access for "${this.id}"`);
      return;
    }
    if (this.isLeaving) this.comeBack();
    this.opener = document.activeElement;
    navigation.keepPosition(this.shownParent());
    // Must come before the slide, which resets the window's scroll position.
    this.pinParent();
    if (this.page.options.slide) navigation._slidePages(undefined, this.page);
    else navigation.show(this.id);
    this.onShow();
  }

  closePagePopup(isForced = false): void {
    // A popup that is sliding in to replace another is already `shown`, but not yet `isOpen`.
    if (!this.isOpen && !this.page.shown) return;
    const { navigation } = this.popups;
    if (this.page.options.slide && !isForced) {
      this.isLeaving = true;
      navigation._slidePages(this.page, undefined, true);
      return;
    }
    navigation.close(this.id);
    this.onClose();
  }

  onShow(): void {
    if (!this.page.shown || this.isOpen) return;
    const container = this.popups.navigation.getContainer();
    if (this.hasCover()) {
      this.cover ??= new Overflow(container, {
        className: 'kv-overflow-page-popup',
        animate: false,
        focus: false,
        onClick: () => this.onCoverClick(),
      });
      this.cover.enable(container);
      this.covered = this.shownParent()?.content?.[0];
      this.covered?.setAttribute('inert', '');
      this.takeKeyboard();
    }
    this.pinParent();
    this.isOpen = true;
    this.stopAwaitingBack = Route.closeOnBack(
      () => this.findBackButton()?.trigger('kvclick'),
      () => Boolean(this.findBackButton()?.length),
    );
  }

  onClose(): void {
    if (!this.isOpen) return;
    this.stopAwaitingBack();
    this.cover?.disable();
    this.covered?.removeAttribute('inert');
    document.removeEventListener('keydown', this.onKeyDown);
    // Only a button gets the focus back: focusing a text field would reopen a phone's keyboard.
    if (this.opener instanceof HTMLButtonElement) this.opener.focus({ preventScroll: true });
    this.opener = null;
    this.popups.lock.release(this);
    if (this.popups.settings.scrollToTopPage) this.shownParent()?._restoreTopPos();
    this.isOpen = this.isLeaving = this.isShowCalled = false;
  }

  destroy(): void {
    this.stopListening();
    this.stopAwaitingBack();
    this.popups.remove(this);
    this.cover?.destroy();
    this.page.setPopupInstance(undefined);
  }

  /** Finishes the slide-out at once, because the popup is being opened again. */
  private comeBack(): void {
    const { isShowCalled } = this;
    this.closePagePopup(true);
    this.isShowCalled = isShowCalled;
  }

  private takeKeyboard(): void {
    const content = this.page.content?.attr('tabindex', -1)[0];
    if (!content?.contains(document.activeElement)) content?.focus({ preventScroll: true });
    document.addEventListener('keydown', this.onKeyDown);
  }

  /** The body has the focus when the popup has hidden the button that had it. */
  private readonly onKeyDown = ({ key, target, repeat }: KeyboardEvent): void => {
    const isInside = target === document.body || this.page.content?.[0]?.contains(target as Node);
    if (key !== 'Escape' || !isInside || repeat) return;
    const backButton = this.findBackButton();
    if (backButton?.length) backButton.trigger('kvclick');
    // A stray click must not close a form, but this key is meant to.
    else if (this.page.options.closeByClick === false) this.page.content?.find('.btn-close').trigger('kvclick');
    else this.onCoverClick();
  };

  private pinParent(): void {
    this.popups.lock.hold(this, {
      container: this.popups.navigation.getContainer()[0],
      classes: ['kv-container-page-popup', this.page.options.fixAsChild ? 'kv-fix-child' : 'kv-fix-parent'],
    });
  }

  /** Inner lists have one, such as that of a filter's values. A step back or Escape then leads to the outer list. */
  private findBackButton(): Elements | undefined {
    return this.page.content?.find('.back-action').filter((_, button) => button.checkVisibility());
  }

  private hasCover(): boolean {
    return this.key === DEFAULT_POPUP_KEY || Boolean(this.page.options.overflow);
  }

  private shownParent(): BasePageClass | undefined {
    const current = this.popups.navigation.getCurrentPage();
    return current?.shown && this.isOver(current) ? current : undefined;
  }

  private onCoverClick(): void {
    if (this.page.options.closeByClick === false || this.page.isSliding()) return;
    if (attempt(() => this.page.onOveflowClick()) === false) return;
    if (this.useRoute) this.popups.commander.removeKey(this.key);
    else this.closePopup();
  }

  private followAddress(): void {
    const { bus, commander } = this.popups;
    const event = this.useRoute ? RouteEvents.changed : RouteEvents.beforeChange;
    const follow = () => {
      if (!this.useRoute) this.closePagePopup(true);
      else if (this.page.shown && commander.getKey(this.key) === this.id) attempt(() => this.page.onRouteChanged());
    };
    bus.on(event, follow);
    this.stopListening = () => void bus.off(event, follow);
  }
}
