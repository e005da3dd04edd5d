import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { Helper } from '~/kernel/Helper';
import { NavigationEvents, type PageChange } from '~/vocabulary/events/pages/NavigationEvents';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { TranslateEvents } from '~/vocabulary/events/TranslateEvents';
import type { EventArgs, RaisableEvent } from '~/vocabulary/eventTable';
import type { PageId } from '~/vocabulary/PageId';
import { dom, type Elements } from '../dom/dom';
import { formatArguments } from '../router/addressOf';
import type { RouteArguments } from '../router/RouteCommander';
import { Route, type RouteClass } from '../router/Route';
import { attempt } from './attempt';
import type { BasePageClass } from './BasePageClass';
import { CheckAuth } from './CheckAuth';
import { PageFrameworkSettings } from './PageFrameworkSettings';
import { PageInstanceStorage, type PageInstanceStorageClass } from './PageInstanceStorage';
import './pages.css';

interface Slide {
  outgoing?: BasePageClass;
  incoming?: BasePageClass;
  done?: () => void;
  stopListening: () => void;
}

/** The address of pages that have none of their own. */
export const NO_ADDRESS = '_kv_page1';
/** A fallback, a little longer than the slide: `animationend` does not fire in a hidden window. */
const SLIDE_TIMEOUT_MS = 250;
const SLIDE_CLASSES = 'kv-slide kv-reverse kv-animate';

const logger = makeLogger('navigation');

/** Keeps the page that the address names open, and shows popups over it. */
export class NavigationClass {
  private current: BasePageClass | undefined;
  private container = dom([]);
  private slide: Slide | undefined;
  /** The page that the address named last. */
  private routePage: BasePageClass | undefined;
  /** Counts the page switches, so that a switch can stop when one of its hooks has started a newer one. */
  private decisions = 0;

  constructor(
    private readonly route: RouteClass = Route,
    private readonly bus: EventBus = Broadcast,
    private readonly pages: PageInstanceStorageClass = PageInstanceStorage,
    private readonly auth: Pick<typeof CheckAuth, 'check'> = CheckAuth,
    private readonly settings: typeof PageFrameworkSettings = PageFrameworkSettings,
  ) {}

  install(onStart = Helper.onStart): void {
    const follow = (segment: string) => this.followAddress(segment);
    this.route.addMainField('page', {
      index: 0,
      onSet: follow,
      onChanged: follow,
      onArgsChanged: (args) => {
        const page = this.routePage;
        if (page?.shown) attempt(() => page.onRouteChanged(args));
      },
    });
    onStart(() => {
      this.container = dom(this.settings.container).first();
      this.bus.on(TranslateEvents.onLangSet, () => void this.redraw());
      this.bus.on(RouteEvents.started, () => {
        if (this.current) return;
        logger.warn('app is not processed first page! trying to run default page');
        this.bus.trig(NavigationEvents.onDefaultPage);
      });
    });
  }

  switchPage(pageId: PageId, args: RouteArguments = {}): this {
    if (this.slide || !this.auth.check(pageId)) {
      logger.warn(`no access for "${pageId}"`);
      return this;
    }
    const page = this.pages.getPageById(pageId);
    if (!page) {
      logger.warn(`not found "${pageId}" page`);
      return this;
    }
    this.route.pushByField(0, page.alias ?? NO_ADDRESS, formatArguments(args));
    if (!page.alias) this.switchTo(page);
    return this;
  }

  /** Follows the address again. Needed when its page was registered only after the address was written. */
  followAddressAgain(): void {
    this.followAddress(this.route.getFieldValueByIndex(0));
  }

  /** Shows a page in addition to the current one, as for a popup. */
  show(pageId: PageId): this {
    const page = this.pages.getPageById(pageId);
    if (!page || page === this.current || !this.auth.check(pageId)) return this;
    page._draw();
    this.showPage(page, this.current);
    return this;
  }

  /** Hides a page that was shown by `show`. */
  close(pageId: PageId): this {
    const page = this.pages.getPageById(pageId);
    if (page) this.hidePage(page);
    return this;
  }

  /** Redraws the given pages, or all. A hidden page is redrawn when it is next shown. */
  redraw(pageIds?: Iterable<PageId>): this {
    if (!this.current) return this;
    // A page that is sliding out still counts as shown. Drawn again, it might open another page.
    this.finishSlide();
    const named = pageIds && new Set(pageIds);
    this.pages.map((id, page) => {
      if (!named || named.has(id)) this.redrawPage(page);
    });
    return this;
  }

  getCurrentPage(): BasePageClass | undefined {
    return this.current;
  }

  getContainer(): Elements {
    return this.container;
  }

  onDefaultPage(callback: () => void): void {
    this.bus.on(NavigationEvents.onDefaultPage, callback);
  }

  /** Stores a page's scroll position. Skipped during a slide or under a popup, where it has been stored already. */
  keepPosition(page: BasePageClass | undefined): void {
    const isMoved = this.slide || this.container.hasClass('kv-container-page-popup');
    if (page && !isMoved && this.settings.scrollToTopPage) page._storeTopPos();
  }

  /** Slides `outgoing` out and `incoming` in; either may be missing. Does not change the current page. */
  _slidePages(outgoing?: BasePageClass, incoming?: BasePageClass, isReverse = false, done?: () => void): void {
    if (!outgoing && !incoming) {
      logger.warn('cannot slide page, because they are not defined');
      return;
    }
    incoming?._draw();
    attempt(() => outgoing?.onBeforeChange(false));
    attempt(() => incoming?.onBeforeChange(true));
    this.startSlide(outgoing, incoming, isReverse, done);
  }

  private followAddress(segment: string | undefined): void {
    const page = this.pages.findByAddress(segment);
    if (!page || page.isPopup()) return;
    this.routePage = page;
    // A page that is sliding out is still `shown`, but must be switched to again.
    if (page.shown && page !== this.slide?.outgoing) this.decisions++;
    else if (!this.switchTo(page)) logger.error(`no access to page: ${page.id}`);
  }

  /** A hook or listener may open another page at any point; the rest of this switch is then skipped. */
  private switchTo(page: BasePageClass): boolean {
    if (!this.auth.check(page.id)) return false;
    const decision = ++this.decisions;
    const former = this.current;
    if (page === former) return true;

    const change: PageChange = { prevId: former?.id ?? null, nextId: page.id };
    page._draw();
    attempt(() => former?.onBeforeChange(false));
    attempt(() => page.onBeforeChange(true));
    this.raise(NavigationEvents.onBeforeChange, change);
    if (decision !== this.decisions) return true;

    this.current = page;
    if (former && this.canSlide(former, page)) this.startSlide(former, page, page.weight < former.weight);
    else this.replace(former, page);
    if (this.current === page) this.raise(NavigationEvents.onChanged, change);
    return true;
  }

  private canSlide(...pages: BasePageClass[]): boolean {
    return (
      Helper.support.animation && this.settings.pageTransition && !pages.some(({ options }) => options.disableAnimation)
    );
  }

  private replace(former: BasePageClass | undefined, page: BasePageClass): void {
    this.keepPosition(former);
    this.finishSlide(former, page);
    if (former) {
      this.hidePage(former);
      attempt(() => former.onSwitchEnd(false));
    }
    this.showPage(page, former);
    if (this.current !== page) return;
    if (page._isInternalScrolled()) this.restorePosition(page);
    attempt(() => page.onSwitchEnd(true));
    this.restorePosition(page);
  }

  private startSlide(
    outgoing: BasePageClass | undefined,
    incoming: BasePageClass | undefined,
    isReverse: boolean,
    done?: () => void,
  ): void {
    if (!this.slide) this.raise(NavigationEvents.onSlideStart);
    this.keepPosition(outgoing);
    this.endSlide(outgoing, incoming)?.done?.();

    const slide: Slide = { outgoing, incoming, done, stopListening: () => {} };
    this.slide = slide;
    this.container.addClass('kv-slide').toggleClass('kv-reverse', isReverse);
    if (outgoing) this.place(outgoing, 'kv-out');
    if (incoming) {
      incoming.sliding = true;
      this.showPage(incoming, outgoing);
      if (this.slide !== slide) return;
      this.place(incoming, 'kv-in');
      if (incoming._isInternalScrolled()) this.restorePosition(incoming);
    }
    const under = this.current;
    if (under && under !== incoming && under !== outgoing) this.keepInView(under);
    slide.stopListening = this.awaitSlide((incoming ?? outgoing)!, () => {
      this.endSlide();
      this.raise(NavigationEvents.onSlideStop);
      slide.done?.();
      if (incoming) this.restorePosition(incoming);
    });
    this.container.addClass('kv-animate');
  }

  private place(page: BasePageClass, className: string): void {
    page.sliding = true;
    page.content?.addClass(className);
    this.keepInView(page);
  }

  /** The window does not scroll during a slide, so each page scrolls its own content to the stored position. */
  private keepInView(page: BasePageClass): void {
    if (!page._isInternalScrolled()) page.content?.scrollTop(page.topPos);
  }

  private awaitSlide(page: BasePageClass, onEnd: () => void): () => void {
    const element = page.content?.[0];
    const listen = (event: Event) => {
      if (event.target === element) onEnd();
    };
    element?.addEventListener('animationend', listen);
    const timer = setTimeout(onEnd, SLIDE_TIMEOUT_MS);
    return () => {
      clearTimeout(timer);
      element?.removeEventListener('animationend', listen);
    };
  }

  private finishSlide(...slidingOn: (BasePageClass | undefined)[]): void {
    if (!this.slide) return;
    this.endSlide(...slidingOn)?.done?.();
    this.raise(NavigationEvents.onSlideStop);
  }

  /**
   * Finishes the slide, even early. An incoming page listed in `slidingOn` does not get `onSwitchEnd` for this slide.
   */
  private endSlide(...slidingOn: (BasePageClass | undefined)[]): Slide | undefined {
    const { slide } = this;
    if (!slide) return undefined;
    const { outgoing, incoming } = slide;
    slide.stopListening();
    this.slide = undefined;
    this.container.removeClass(SLIDE_CLASSES);
    for (const page of [outgoing, incoming]) {
      if (!page) continue;
      page.sliding = false;
      page.content?.removeClass('kv-in kv-out');
    }
    if (outgoing) {
      this.hidePage(outgoing);
      attempt(() => outgoing.onSwitchEnd(false));
    }
    if (incoming && !slidingOn.includes(incoming)) attempt(() => incoming.onSwitchEnd(true));
    return slide;
  }

  private showPage(page: BasePageClass, outgoing?: BasePageClass): void {
    if (page.shown) return;
    // It may have been sliding out, and a screen that is still loading ends when its page is hidden.
    page._draw();
    this.raise(NavigationEvents.onBeforePageShow, page);
    attempt(() => page.onBeforeShow());
    attempt(() => outgoing?.onBeforeHide(page.isPopup()));
    page.content?.show().appendTo(this.container);
    page.shown = true;
    attempt(() => page.onShow());
    this.raise(NavigationEvents.onPageShow, page);
  }

  private hidePage(page: BasePageClass): void {
    const { shown } = page;
    if (shown) this.raise(NavigationEvents.onBeforePageHide, page);
    page._hide()._detach();
    if (shown) this.raise(NavigationEvents.onPageHide, page);
  }

  private redrawPage(page: BasePageClass): void {
    const { shown } = page;
    if (shown) {
      this.raise(NavigationEvents.onBeforePageHide, page);
      page._hide();
      this.raise(NavigationEvents.onPageHide, page);
    }
    page.drawn = false;
    if (!shown) return;
    page._draw();
    this.showPage(page);
    if (page._isInternalScrolled()) this.restorePosition(page);
    attempt(() => page.onSwitchEnd(true));
  }

  private restorePosition(page: BasePageClass): void {
    if (this.settings.scrollToTopPage) page._restoreTopPos();
  }

  private raise<Args extends EventArgs>(event: RaisableEvent<Args>, ...args: NoInfer<Args>): void {
    attempt(() => this.bus.trig<Args>(event, ...args));
  }
}

export const Navigation = new NavigationClass();
