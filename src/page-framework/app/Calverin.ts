import { Broadcast } from '~/kernel/base/Broadcast';
import { DeviceOs } from '~/kernel/base/DeviceOs';
import { makeLogger } from '~/kernel/base/makeLogger';
import { platform } from '~/kernel/base/platform';
import { AppConfig } from '~/kernel/config/AppConfig';
import { AppInfo } from '~/kernel/config/AppInfo';
import { AppVersion } from '~/kernel/config/AppVersion';
import { UseConfig } from '~/kernel/config/UseConfig';
import { AwaitDeviceStart } from '~/kernel/device/AwaitDeviceStart';
import { ConfirmPlugin } from '~/kernel/device/ConfirmPlugin';
import { DeviceBridge } from '~/kernel/device/DeviceBridge';
import { Helper } from '~/kernel/Helper';
import { checkDevicePolicy } from '~/kernel/ports/checkDevicePolicy';
import { coverScreen } from '~/kernel/ports/coverScreen';
import { hasUnsentChanges } from '~/kernel/ports/hasUnsentChanges';
import { hasUnsentUploads } from '~/kernel/ports/hasUnsentUploads';
import { notify } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import { KeyValueRegistry } from '~/kernel/storage/KeyValueRegistry';
import { app } from '~/kernel/start/app';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { BrowserCommands } from '~/data/queue/BrowserCommands';
import { DatabaseMarks } from '~/data/local-db/DatabaseMarks';
import { PurgeCache } from '~/offline-store/purge/PurgeCache';
import { DraftStorage } from '~/offline-store/storage/DraftStorage';
import { phoneLists } from '~/offline-store/storage/phoneLists';
import { ServerApiRevision } from '~/offline-store/stream/ServerApiRevision';
import { Stream } from '~/offline-store/stream/Stream';
import { CurrentUser } from '~/server/session/CurrentUser';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { OpenAppByUrlEvents } from '~/vocabulary/events/pages/OpenAppByUrlEvents';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { ServerApiRevisionEvents } from '~/vocabulary/events/ServerApiRevisionEvents';
import { ServerCodesEvents } from '~/vocabulary/events/ServerCodesEvents';
import { TranslateEvents } from '~/vocabulary/events/TranslateEvents';
import type { PageId } from '~/vocabulary/PageId';
import { LoadingOverlay } from '../core/LoadingOverlay';
import { BackClick } from '../pages/BackClick';
import { CheckAuth } from '../pages/CheckAuth';
import { LastAddress } from '../pages/LastAddress';
import { Navigation } from '../pages/Navigation';
import { PageInstanceStorage } from '../pages/PageInstanceStorage';
import { rememberPage } from '../pages/rememberPage';
import { askToEndSession, isResetLink } from '../pages/sessionEndingLinks';
import { Route } from '../router/Route';
import { RouteCommander } from '../router/RouteCommander';
import { accessTable } from './accessTable';

/** The address that the app was started with, or that a link or notice has opened last. */
export interface LoginPageParams {
  pageId: string | undefined;
  routeParams: string[];
  params: Record<string, string | undefined>;
  /** Who was logged in. If his session has ended, the address is not for the next user. */
  userId?: string | null;
}

const USUAL_PAGE: PageId = 'dashboard-projects';
const FALLBACK_PAGES: readonly PageId[] = [USUAL_PAGE, 'login', 'project-no-data', 'app-settings'];
const NEVER_REMEMBERED: readonly PageId[] = [
  'project-no-data',
  'camera',
  'select-users',
  'select-user',
  'select-date',
  'successLogin',
];
const LOGIN_PARAMS = 'loginPageParams';
/** A session that has ended meanwhile is noticed only after the page of a link was opened. */
const LINK_WAITS_MS = 60_000;
/** The codes with which the older servers report an ended session. */
const SESSION_ENDED = [106, 202];

const logger = makeLogger('calverin');

const real = {
  bus: Broadcast,
  user: CurrentUser as Pick<typeof CurrentUser, 'isLoggedIn' | 'getUserId' | 'dropUser'>,
  purge: PurgeCache as Pick<typeof PurgeCache, 'dropAll' | 'dropCollections'>,
  revision: ServerApiRevision as Pick<typeof ServerApiRevision, 'isCorrect'>,
  pages: PageInstanceStorage as Pick<typeof PageInstanceStorage, 'findByAddress'> & { hasMoreToCome?: boolean },
  route: Route as Pick<typeof Route, 'pushState' | 'getFieldValueByIndex' | 'getAllKeys'>,
  remembered: rememberPage as Pick<typeof rememberPage, 'open'>,
  /** The id of the user whose data is still on the device after a session that ended without a purge. */
  formerUser: new LsStorage<string>('former-user'),
  /** On a phone the id of the user whose data it holds, however his session has ended. */
  owner: platform.isNative ? (DatabaseMarks.owner as Pick<typeof DatabaseMarks.owner, 'read' | 'save'>) : undefined,
  /** Whether a purge would take unsent work of the user along. A browser's uploads are in memory, and outlive it. */
  hasUnsentWork: (userId: string | null) =>
    platform.isNative
      ? hasUnsentChanges() || hasUnsentUploads()
      : Stream.getQueue().length > 0 || new BrowserCommands().read(userId).length > 0,
  hasDrafts: DraftStorage.hasAny,
  confirm: (question: string, onYes: () => void, onNo: () => void): void =>
    ConfirmPlugin.confirm(question, onYes, onNo),
};

/** Opens the first page, handles login and logout, and decides which pages may be opened. */
export class CalverinClass {
  private readonly parts: typeof real;
  private isAnnounced = false;
  private isLoggingOut = false;
  private areProjectsLoaded = false;
  /** When the app was opened at an address from outside. Infinite before the start, which opens the first page. */
  private openedAt = Infinity;
  /** The user whose session was the last to end since the app was loaded. */
  private endedUserId: string | null = null;

  constructor(parts: Partial<typeof real> = {}) {
    this.parts = { ...real, ...parts };
  }

  install(): void {
    const { bus } = this.parts;
    CheckAuth.set(
      accessTable(
        () => this.isLoggedIn(),
        (segment) => this.resolvePage(segment) === segment,
      ),
    );
    if (platform.isNative) this.installOnPhone();
    this.follow();
    bus.on(ProjectsLoadEvents._onLoaded, () => void (this.areProjectsLoaded = true));
    Helper.onStartEnd(() => this.start());
  }

  /** Subscribes to the events that end or begin a session, or close the pages to an app that is too old. */
  follow(): void {
    const { bus } = this.parts;
    bus.on(ServerCodesEvents.onCode, ({ code }) => {
      if (SESSION_ENDED.includes(Number(code))) this.endLostSession();
    });
    bus.on(NavigationEvents.onChanged, () => this.announceLogin());
    bus.on(ServerApiRevisionEvents.changed, () => this.openMainPage());
  }

  isLoggedIn(): boolean {
    return this.parts.user.isLoggedIn();
  }

  canOpenPage(pageId: PageId): boolean {
    return this.resolvePage(pageId) === pageId;
  }

  /**
   * Returns the address to open in place of `address`. Both are plain strings: a configuration may name any address.
   */
  resolvePage(address?: string): string {
    const isLoggedIn = this.isLoggedIn();
    if (!this.parts.revision.isCorrect()) return isLoggedIn ? 'app-settings' : 'login';
    if (!isLoggedIn) return 'login';
    const asked = address || this.getDefaultPage();
    const { pages } = this.parts;
    const page = pages.hasMoreToCome || pages.findByAddress(asked.split('/')[0]) ? asked : USUAL_PAGE;
    if (page === 'project-no-data') return this.areProjectsLoaded ? USUAL_PAGE : page;
    return page === 'login' || page === 'successLogin' ? this.getDefaultPage() : page;
  }

  openMainPage(): void {
    const { pages, route } = this.parts;
    const asked = route.getFieldValueByIndex(0);
    const page = this.resolvePage(pages.findByAddress(asked)?.isPopup() ? undefined : asked);
    if (page !== asked) route.pushState(`/${page}`);
  }

  /** Ends the session and removes the user's data from the device; with `clearAll` the device's own settings, too. */
  logout(clearAll?: boolean, keepsLoginParams?: boolean): void {
    // Several responses may report the end of the session at the same time.
    if (this.isLoggingOut) return;
    this.isLoggingOut = true;
    this.dropUser(true);
    this.parts.purge.dropAll((failed) => {
      this.isLoggingOut = false;
      if (!failed) void this.parts.owner?.save('');
      this.endSession(keepsLoginParams);
      if (this.hasStarted()) this.parts.route.pushState('/');
      if (failed) notify('error', 'app-settings.cache-purge-error');
    }, clearAll);
  }

  /**
   * Ends a session that the user did not end himself. Unsent work stays on the device, unseen, until his next login;
   * the login of another user purges it. With `isPurged`, another window has removed the rest.
   */
  endLostSession(isPurged = false): void {
    // On the login page, requests without a token are refused, too.
    if (!this.isAnnounced && !this.isLoggedIn()) return;
    const { formerUser, hasDrafts, user } = this.parts;
    const hasWork = this.hasUnsentWork() || hasDrafts(user.getUserId() ?? formerUser.read());
    const keepsLoginParams = Date.now() < this.openedAt + LINK_WAITS_MS;
    if (!isPurged && !hasWork) return this.logout(false, keepsLoginParams);
    if (!this.isLoggedIn() || this.isLoggingOut) return;
    this.endSession(keepsLoginParams);
    this.parts.purge.dropCollections();
  }

  /** Whether a logout would lose changes of the user, or of the one who was here last. */
  hasUnsentWork(): boolean {
    const { formerUser, hasUnsentWork, user } = this.parts;
    return hasUnsentWork(user.getUserId() ?? formerUser.read());
  }

  onLogout(callback: () => void): void {
    this.parts.bus.on(CalverinEvents.onLogout, callback);
  }

  processBackClick(pageId: PageId): void {
    BackClick.backPage(pageId, this.resolvePage(this.getDefaultPage()));
  }

  /** Whether the app serves one organisation. */
  isCorporate(): boolean {
    const organisation = UseConfig.getSubKeys() ?? {};
    return Boolean(AppConfig.subnet.isSingle) || Object.keys(organisation).length > 0 || AppInfo.isDevDomain();
  }

  getBuildVersionFull(): string {
    const { major, minor, build, date } = AppVersion;
    return `${major}.${minor}.${build} (${new Date(date).toLocaleString()}) ${AppConfig.subVersion ?? ''}`;
  }

  /**
   * Raises `onLogin` once per session. If another user's data is still on the device, purges it first; unsent work goes
   * only if the new user agrees.
   */
  announceLogin(appStarted?: boolean): void {
    const { confirm, formerUser, hasDrafts, hasUnsentWork, owner, purge, user } = this.parts;
    LoadingOverlay.immediately();
    if (this.isAnnounced || !this.isLoggedIn()) return;
    this.isAnnounced = true;
    // After a kill, local storage may bring back a user who had logged out.
    if (appStarted && owner?.read() === '') return this.endSession(true);
    const former = owner?.read() || formerUser.read();
    if (!former || former === user.getUserId()) return this.raiseLogin(appStarted);
    // It may also bring back one who had logged out before the owner of the data logged in. But if the owner is noted
    // as the former user, a purge of his data has begun, and goes on.
    if (appStarted && former !== formerUser.read()) return this.endSession(true);

    // An app that is killed during the purge finds it at its next start.
    formerUser.save(former);
    const begin = () =>
      purge.dropAll(async (failed) => {
        // Nothing may open before: a restart that still finds the former owner ends the session.
        if (owner && !failed && this.isAnnounced) await owner.save(user.getUserId());
        if (!this.isAnnounced) return;
        if (!failed) return this.raiseLogin(appStarted);
        // The purge failed, and the new user must not see the previous user's data.
        this.endSession();
        notify('error', 'app-settings.cache-purge-error');
      });
    if (!hasUnsentWork(former) && !hasDrafts(former)) return begin();
    const uncover = coverScreen();
    // The session may end while the question is open.
    const answer = (react: () => void) => () => {
      uncover();
      if (this.isAnnounced) react();
    };
    confirm(
      '{{login.losesWorkOfOther}}',
      answer(begin),
      answer(() => this.endSession()),
    );
  }

  endSession(keepsLoginParams?: boolean): void {
    document.body.classList.remove('is-corporate');
    this.isAnnounced = false;
    this.areProjectsLoaded = false;
    this.dropUser();
    if (!keepsLoginParams) KeyValueRegistry.remove(LOGIN_PARAMS);
    this.parts.bus.trig(CalverinEvents.onLogout);
    if (this.hasStarted()) this.openDefaultPage();
  }

  private hasStarted(): boolean {
    return this.openedAt < Infinity;
  }

  /** An organisation may name a page that its phones don't have. */
  private getDefaultPage(): string {
    const { defaultPage } = AppConfig;
    const isClosed = this.parts.pages.findByAddress(defaultPage?.split('/')[0])?.hasAccess() === false;
    return !defaultPage || isClosed ? USUAL_PAGE : defaultPage;
  }

  private raiseLogin(appStarted?: boolean): void {
    const { bus, formerUser, owner, user } = this.parts;
    const id = user.getUserId();
    if (owner && owner.read() !== id) void owner.save(id);
    formerUser.clear();
    bus.trig(CalverinEvents.onLogin, { appStarted });
    document.body.classList.toggle('is-corporate', this.isCorporate());
  }

  /** Records in `formerUser` whose data stays on the device, or is purged now. */
  private dropUser(isPurged = false): void {
    const { formerUser, user } = this.parts;
    const id = user.getUserId();
    this.endedUserId = id ?? this.endedUserId;
    if (id && (isPurged || !formerUser.read())) formerUser.save(id);
    user.dropUser();
  }

  private openDefaultPage(): void {
    const { defaultPage } = AppConfig;
    this.parts.remembered.open(defaultPage ? [defaultPage, ...FALLBACK_PAGES] : FALLBACK_PAGES);
  }

  private installOnPhone(): void {
    const { bus } = this.parts;
    rememberPage.init(true, NEVER_REMEMBERED);
    // The end of a session asks for them.
    void phoneLists.drafts.read();
    void phoneLists.lastPage.read().finally(app.wait('last page'));
    DeviceBridge.onPause(LastAddress.saveInFile);
    const release = app.wait('owner of the data');
    // Without a database the phone holds nobody's data.
    void AwaitDeviceStart()
      .then(() => DatabaseMarks.open())
      .then(release, release);
    DeviceBridge.onReady(() => {
      globalThis.phoneBridge?.splashScreen?.hide();
      bus.one([ProjectsLoadEvents._onLoaded, ProjectsLoadEvents._onLoadError], () => checkDevicePolicy());
      UseConfig.on(() => checkDevicePolicy());
      DeviceBridge.onResume(() => checkDevicePolicy());
    });
  }

  private start(): void {
    const { bus, route } = this.parts;
    document.documentElement.className += ` os-type-${DeviceOs.os()} mode-is-${platform.isNative ? 'native' : 'web'}`;
    const setTitle = () => void (document.title = translateText('docTitle'));
    setTitle();
    bus.on(TranslateEvents.onLangSet, setTitle);
    Navigation.onDefaultPage(() => this.openDefaultPage());

    const params = this.keepLoginParams();
    if (AppInfo.isSharedDomain()) return this.logout(true);
    const endsSession = params.pageId === 'register' || isResetLink(params.routeParams.join('/'));
    this.announceLogin(true);
    bus.on(RouteEvents.started, () => {
      if (!Navigation.getCurrentPage()) {
        logger.warn('app is not processed first page! trying to run default page');
        this.openMainPage();
      }
      if (endsSession && this.isLoggedIn()) askToEndSession(() => this.endSession(true));
    });
    bus.on(OpenAppByUrlEvents.onOpen, () => {
      if (!this.isLoggedIn()) return;
      this.keepLoginParams();
      if (platform.isNative && route.getAllKeys()[0] === 'start') this.endSession(true);
    });
    this.openDefaultPage();
    globalThis.phoneBridge?.splashScreen?.hide();
  }

  private keepLoginParams(): LoginPageParams {
    const routeParams = this.parts.route.getAllKeys();
    // If the session ended before the start, the app no longer has a user, but the link is still his.
    const userId = this.parts.user.getUserId() ?? this.endedUserId;
    const params = { pageId: routeParams[0], routeParams, params: RouteCommander.getAll(), userId };
    KeyValueRegistry.set(LOGIN_PARAMS, params);
    this.openedAt = Date.now();
    return params;
  }
}

export const Calverin = new CalverinClass();
