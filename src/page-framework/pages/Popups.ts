import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { Helper } from '~/kernel/Helper';
import { type RouteChange, RouteCommanderEvents } from '~/vocabulary/events/pages/RouteCommanderEvents';
import type { PageId } from '~/vocabulary/PageId';
import { pageLock, type PageLock } from '../core/PageLock';
import { RouteCommander } from '../router/RouteCommander';
import { CheckAuth } from './CheckAuth';
import { Navigation, type NavigationClass } from './Navigation';
import { PageFrameworkSettings } from './PageFrameworkSettings';
import type { PopupPageController } from './PopupPageController';

/** The key in `byParent` for popups that open over any page. */
const ANY_PAGE = '';

const logger = makeLogger('popup');

/** Knows the popups, and opens and closes them as the address says: one at a time. */
export class PopupsClass {
  /** By parent page, then by key. */
  private readonly byParent = new Map<PageId | typeof ANY_PAGE, Map<string, PopupPageController>>();
  /** The popup that the address has opened. */
  private opened: PopupPageController | undefined;

  constructor(
    readonly navigation: NavigationClass = Navigation,
    readonly commander: Pick<typeof RouteCommander, 'getKey' | 'setKey' | 'removeKey'> = RouteCommander,
    readonly bus: EventBus = Broadcast,
    readonly auth: Pick<typeof CheckAuth, 'check'> = CheckAuth,
    readonly settings: typeof PageFrameworkSettings = PageFrameworkSettings,
    readonly lock: PageLock = pageLock,
  ) {}

  install(onStart = Helper.onStart): void {
    onStart(() => {
      this.bus.on([RouteCommanderEvents.onSets, RouteCommanderEvents.onChanged], (change) => this.openNamed(change));
      this.bus.on(RouteCommanderEvents.onRemoved, (change) => this.closeNamed(change));
    });
  }

  add(popup: PopupPageController): void {
    for (const parent of popup.parentPageIds.length ? popup.parentPageIds : ([ANY_PAGE] as const)) {
      const popups = this.byParent.get(parent) ?? new Map<string, PopupPageController>();
      this.byParent.set(parent, popups);
      if (popups.has(popup.key)) logger.error(`popup "${popup.key}" already defined...`);
      else popups.set(popup.key, popup);
    }
  }

  remove(popup: PopupPageController): void {
    for (const popups of this.byParent.values()) {
      if (popups.get(popup.key) === popup) popups.delete(popup.key);
    }
    if (this.opened === popup) this.opened = undefined;
  }

  /** Opens a popup that the address names, in place of the one that is open. */
  open(popup: PopupPageController): void {
    const former = this.opened === popup ? undefined : this.opened;
    this.opened = popup;
    const canSlide =
      this.settings.pageTransition && former?.page.options.slide && popup.page.options.slide && popup.canShow();
    if (former && canSlide) {
      const isReverse = popup.page.weight < former.page.weight;
      this.navigation._slidePages(former.page, popup.page, isReverse, () => {
        former.onClose();
        popup.onShow();
      });
      return;
    }
    former?.closePagePopup(true);
    popup.showPagePopup();
  }

  private openNamed({ alias, keys }: RouteChange): void {
    const named = Object.entries(keys)
      .map(([key, id]) => ({ popup: this.find(alias, key), id }))
      .filter(({ popup, id }) => popup?.useRoute && popup.id === id);
    if (named.length > 1) logger.error('trying to use more than one popup!');
    if (named[0]) this.open(named[0].popup!);
  }

  private closeNamed({ alias, keys }: RouteChange): void {
    const popup = this.opened;
    if (!popup || !(popup.key in keys) || this.find(alias, popup.key) !== popup) return;
    this.opened = undefined;
    popup.closePagePopup(!popup.isOver(this.navigation.getCurrentPage()));
  }

  private find(pageId: PageId | undefined, key: string): PopupPageController | undefined {
    return this.byParent.get(pageId ?? ANY_PAGE)?.get(key) ?? this.byParent.get(ANY_PAGE)?.get(key);
  }
}

export const Popups = new PopupsClass();
