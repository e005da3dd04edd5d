import { actionBound, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { Broadcast } from '~/kernel/base/Broadcast';
import { makeLogger } from '~/kernel/base/makeLogger';
import type { Release } from '~/kernel/base/Release';
import { AppConfig } from '~/kernel/config/AppConfig';
import { guid } from '~/kernel/values/guid';
import { latestOnly } from '~/kernel/values/latestOnly';
import { translate } from '~/i18n/translate';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { MenuItem } from '~/entities/menu-item/MenuItem';
import { UserUtils } from '~/entities/user/UserUtils';
import { hasPage } from '~/page-framework/pages/hasPage';
import { Navigation } from '~/page-framework/pages/Navigation';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { MenuItemEvents } from '~/vocabulary/events/pages/MenuItemEvents';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { RIGHTS_EVENTS } from '~/vocabulary/events/RIGHTS_EVENTS';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { PageId } from '~/vocabulary/PageId';
import { loadScreen } from '../root/loadScreen';
import type { DashMenuSource } from './DashMenu';
import { isOffered } from './isOffered';
import type { MenuEntry } from './MenuEntry';
import { PAGE_ID } from './PAGE_ID';
import { PagesInfo } from './PagesInfo';

type MenuUser = NonNullable<DashMenuSource['currentUser']>;
type Item = Pick<MenuItem, 'viewId' | 'icon' | 'name' | 'order'>;

const VIEW_KEY = 'view-id';
const ITEM_EVENTS = [MenuItemEvents.onCreated, MenuItemEvents.onUpdated, MenuItemEvents.onRemove];

const logger = makeLogger('dash-menu');

/** Loaded lazily, so that older pages do not need the component library. */
const loadDrawer = () => import('./drawDashMenu');

const hasCustomPages = () => Boolean(AppConfig.features.menuItems) && hasPage(PAGE_ID.VIEW) && isOffered(PAGE_ID.VIEW);

async function readMenuItems(): Promise<Item[]> {
  // Without a user the server would refuse, which counts as the end of a session and leads away from the page.
  if (!CurrentUser.isLoggedIn()) return [];
  await awaitStartContexts();
  return DomainContextProvider.queryByType(ObjectType.MENU_ITEM).getAll();
}

const toEntry = ({ viewId, icon, name = '' }: Item): MenuEntry => ({
  id: `${PAGE_ID.VIEW}${viewId}`,
  icon,
  title: name,
  onClick: () => void Navigation.switchPage(PAGE_ID.VIEW, { [VIEW_KEY]: viewId }),
});

function findCurrentEntryId(): string {
  const id = Navigation.getCurrentPage()?.id ?? '';
  return id === PAGE_ID.VIEW ? id + (RouteCommander.getKey(VIEW_KEY) ?? '') : id;
}

export class DashMenuPresenter implements DashMenuSource {
  private isOpened = false;
  private entries: MenuEntry[] = [];
  private customEntries: MenuEntry[] = [];
  private markedId: string = PAGE_ID.PROJECTS;
  private user: MenuUser | undefined = undefined;
  private readonly popup = document.createElement('div');
  private readonly namespace = `.dash-menu-${guid()}` as const;
  private readonly itemLoads = latestOnly();
  private endDrawing?: Release;

  constructor(private readonly readItems: () => Promise<Item[]> = readMenuItems) {
    makeObservable<this, 'isOpened' | 'entries' | 'customEntries' | 'markedId' | 'user'>(this, {
      isOpened: observable,
      entries: observableRef,
      customEntries: observableRef,
      markedId: observable,
      user: observableRef,
      pages: computed,
      customPages: computed,
      onShow: actionBound,
      onClose: actionBound,
      onClickMenuItem: actionBound,
      onClickUserCard: actionBound,
      requestPages: actionBound,
    });
    Broadcast.on(ITEM_EVENTS, this.namespace, () => void this.requestCustomPages());
    // A step back in the history changes the page under the open menu.
    Broadcast.on(NavigationEvents.onChanged, this.namespace, () => this.onClose());
    // The menu may be opened before the user's rights and projects are known.
    Broadcast.on([...RIGHTS_EVENTS, ProjectsLoadEvents._onLoaded], this.namespace, () => {
      if (this.isOpened) this.requestPages();
    });
    Broadcast.on(CalverinEvents.onLogout, this.namespace, () => this.forgetUser());
    Broadcast.on(CalverinEvents.onLogin, this.namespace, () => void this.requestCustomPages());
  }

  get isOpen(): boolean {
    return this.isOpened;
  }

  get pages(): MenuEntry[] {
    return [...this.entries];
  }

  get customPages(): MenuEntry[] {
    return [...this.customEntries];
  }

  get currentPageId(): string {
    return this.markedId;
  }

  get currentUser(): MenuUser | undefined {
    return this.user && { ...this.user };
  }

  prepareContent(): void {
    void this.requestCustomPages();
    // Fetched ahead, so that the menu opens at once, also after the connection is lost. A failure shows when it opens.
    loadDrawer().catch(() => {});
  }

  onShow(): void {
    document.body.append(this.popup);
    this.markedId = findCurrentEntryId();
    this.requestUser();
    this.requestPages();
    this.renderMenu();
    this.isOpened = true;
  }

  onClose(): void {
    this.popup.remove();
    this.isOpened = false;
  }

  onClickMenuItem(entry: MenuEntry): void {
    entry.onClick();
    this.markedId = entry.id;
    this.onClose();
  }

  onClickUserCard(): void {
    Navigation.switchPage(PAGE_ID.USER);
    this.onClose();
  }

  isHidden(id: PageId): boolean {
    return AppConfig.hiddenPages?.includes(id) ?? false;
  }

  requestPages(): void {
    this.entries = PagesInfo(translate.getTranslate).filter(
      ({ id, hasAccess }) => hasPage(id) && !this.isHidden(id) && (hasAccess?.() ?? true),
    );
  }

  requestUser(): void {
    const user = CurrentUser.getCurrentUser();
    if (!user) return;
    UserUtils.getAvatarPath(user, (avatar) => {
      runInAction(() => (this.user = { name: user.name, email: user.email, avatar }));
    });
  }

  async requestCustomPages(): Promise<void> {
    if (!hasCustomPages()) return;
    const isNewest = this.itemLoads.next();
    try {
      const items = (await this.readItems()).toSorted((a, b) => (a.order ?? 0) - (b.order ?? 0));
      if (isNewest()) runInAction(() => (this.customEntries = items.map(toEntry)));
    } catch (failure) {
      logger.error('the menu items could not be read', failure);
    }
  }

  renderMenu(): void {
    this.endDrawing ??= loadScreen(
      loadDrawer,
      ({ drawDashMenu }) => drawDashMenu(this.popup, this),
      () => {
        this.endDrawing = undefined;
        this.onClose();
      },
    );
  }

  /** Called when its header is removed or redrawn. */
  destroy(): void {
    Broadcast.off(this.namespace);
    this.forgetUser();
  }

  private forgetUser(): void {
    this.itemLoads.drop();
    this.onClose();
    // React keeps the former rendering of a mounted menu, with the user's name in it.
    this.endDrawing?.();
    this.endDrawing = undefined;
    runInAction(() => {
      this.user = undefined;
      this.customEntries = [];
    });
  }
}
