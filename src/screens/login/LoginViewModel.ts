import { action, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { translate } from '~/i18n/translate';
import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { AppConfig } from '~/kernel/config/AppConfig';
import { AppInfo } from '~/kernel/config/AppInfo';
import { UseConfig } from '~/kernel/config/UseConfig';
import { LinkUtils } from '~/kernel/device/outside/LinkUtils';
import { loadPages } from '~/kernel/ports/loadPages';
import { notify } from '~/kernel/ports/notify';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { sessionStore } from '~/kernel/storage/sessionStore';
import { PasswordCheck } from '~/kernel/text/PasswordCheck';
import { Validate } from '~/kernel/dom/Validate';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { isRequestFailure } from '~/server/rest/failures/isRequestFailure';
import type { RequestFailure } from '~/server/rest/failures/RequestFailure';
import { RestService } from '~/server/rest/RestService';
import { showFailure } from '~/server/rest/failures/showFailure';
import { CurrentUser, type UserRecord } from '~/server/session/CurrentUser';
import { type Credentials, LoginApiService } from '~/entities/user/LoginApiService';
import { DraftStorage } from '~/offline-store/storage/DraftStorage';
import { Calverin, type LoginPageParams } from '~/page-framework/app/Calverin';
import { Subnet } from '~/page-framework/organisation/Subnet';
import { CheckAuth } from '~/page-framework/pages/CheckAuth';
import { Route } from '~/page-framework/router/Route';
import { Notify } from '~/components/notices/Notify';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OpenAppByUrlEvents } from '~/vocabulary/events/pages/OpenAppByUrlEvents';
import { acceptSignOn, type SignOnResult } from './acceptSignOn';
import { KEYCLOAK_LINK } from './KEYCLOAK_LINK';
import { type LoginPane, LoginPanes } from './LoginPanes';
import { SignOnMark } from './SignOnMark';

/** The page that the user asked for before having to log in. */
export interface BackPage {
  id: string;
  url: string;
  /** Whose session had ended. Without one, the page is for whoever logs in. */
  userId?: string | null;
}

export const isMeantFor = (userId: string | undefined, page: BackPage): boolean =>
  (!page.userId || page.userId === userId) && CheckAuth.check(page.id);

/** For single sign-on, which leaves the app. Each tab returns to its own page. */
export const StoredBackPage = new LsStorage<BackPage>('back-page', sessionStore);

type ValueEvent = { target: { value: string } };

const REMIND_AGAIN_AFTER_MS = 10_000;
const WRONG_CREDENTIALS = 101;
const LINK_ALREADY_SENT = 111;
/** A warning is shown only when fewer attempts than this are left. */
const MANY_ATTEMPTS = 4;
const NO_CREDENTIALS: Readonly<Credentials> = { email: '', password: '' };
const PASSWORD_PANES: readonly LoginPane[] = [LoginPanes.FORGOT_PASSWORD, LoginPanes.RESET_PASSWORD];

const logger = makeLogger('login-view-model');

/** Nothing cancels these requests, so `undefined` means that one could not be sent, and the user must hear of it. */
const showLoginFailure = (failure: unknown) => showFailure(failure ?? {});

/** The way into the app: choosing the organisation, logging in, a forgotten password, single sign-on. */
export class LoginViewModel {
  orgUrl = '';
  currentPane: LoginPane = LoginPanes.LOGIN;
  /** As typed. */
  userCredentials = NO_CREDENTIALS;
  errorCode: string | null = null;
  isLoading = false;
  logoUrl: string | undefined;
  backPage: BackPage | undefined;
  private resetToken = '';
  private forgotTime: number | null = null;
  private isShown = false;

  constructor(
    private readonly api: Pick<LoginApiService, 'login' | 'forgot' | 'reset'> = new LoginApiService(
      new RestService(),
      'login',
    ),
    private readonly subnet: Pick<typeof Subnet, 'login' | 'logout' | 'getSubnetDomain' | 'hasSubnetDomain'> = Subnet,
    private readonly controller: Pick<typeof Calverin, 'openMainPage' | 'isCorporate'> = Calverin,
    private readonly host: Pick<
      typeof AppInfo,
      'isCommonDomain' | 'isDevDomain' | 'getWebDomain' | 'createUrl'
    > = AppInfo,
    /** Leaves the app. */
    private readonly leaveFor = (address: string): void => location.replace(address),
    private readonly user: Pick<typeof CurrentUser, 'setUser'> = CurrentUser,
    private readonly now = Date.now,
  ) {
    makeObservable(this, {
      orgUrl: observable,
      currentPane: observable,
      userCredentials: observableRef,
      errorCode: observable,
      isLoading: observable,
      logoUrl: observable,
      begin: action,
      tryLogin: action,
      switchToStartPage: action,
      switchToResetPane: action,
      forgotPassword: action,
      goBack: action,
      goOut: action,
      onSuccessLogin: action,
    });
    if (this.canChooseOrganisation()) this.currentPane = LoginPanes.SUBNET_LOGIN;
  }

  install(bus: EventBus = Broadcast): void {
    const readLogo = () => runInAction(() => (this.logoUrl = AppConfig.subnet.logo));
    readLogo();
    UseConfig.on(({ useNew }) => {
      if (useNew) readLogo();
    });
    // The purge at a logout does not reach the storage of the tab.
    bus.on(CalverinEvents.onLogout, () => StoredBackPage.clear());
    bus.on(OpenAppByUrlEvents.onOpen, ({ url, pageId, pushed }) => {
      // What somebody who is logged in may not open is nothing for the next user.
      if (!pushed && !CurrentUser.isLoggedIn()) this.backPage = { id: pageId, url };
      if (this.isShown && pageId === 'start') this.switchToResetPane(Route.getAllKeys());
    });
  }

  /** Chooses the initial pane when the page is drawn. */
  begin({ errorCode, resetToken }: { errorCode?: string; resetToken?: string } = {}): void {
    this.currentPane = this.canChooseOrganisation() ? LoginPanes.SUBNET_LOGIN : LoginPanes.LOGIN;
    if (errorCode) this.showError(errorCode);
    if (resetToken) {
      this.resetToken = resetToken;
      this.currentPane = LoginPanes.RESET_PASSWORD;
    }
  }

  onShow(): void {
    this.isShown = true;
  }

  onHide(): void {
    this.isShown = false;
  }

  onChangeOrgUrl = ({ target }: ValueEvent): void => runInAction(() => void (this.orgUrl = target.value));
  /** Keyboards add a blank after an address that they suggest, and copied ones have some around them. */
  onChangeEmailField = ({ target }: ValueEvent): void => this.type({ email: target.value.trim() });
  onChangePasswordField = ({ target }: ValueEvent): void => this.type({ password: target.value });

  subnetLogin = (): void => {
    if (this.isLoading) return;
    // Copied from a browser, it ends with a slash and the address of a page.
    const address = this.orgUrl.trim().replace(/\/*([?#].*)?$/, '');
    if (!address) return notify('error', 'login.notValid');
    runInAction(() => (this.isLoading = true));
    this.enterOrganisation(address, () => {
      Notify.close();
      if (globalThis.phoneBridge) this.enterAsConfigured();
      else this.redirectToNewClientApp(address);
    });
  };

  /** On an organisation's own host, selects that organisation. On a common host, redirects to the remembered one. */
  checkSubnetByDomain(pane?: string): void {
    if (globalThis.phoneBridge || pane === 'start' || this.controller.isCorporate()) return;
    if (this.host.isCommonDomain()) {
      const address = this.subnet.getSubnetDomain();
      if (address) this.redirectToNewClientApp(address);
      return;
    }
    const address = this.host.getWebDomain();
    logger.log('Web domain:', address, ', try login by domain');
    runInAction(() => (this.orgUrl = address));
    this.enterOrganisation(
      address,
      () => {
        // The user may have gone on while the organisation was being read.
        if (!this.canGoBack) this.enterAsConfigured();
      },
      () => void (this.currentPane = LoginPanes.SUBNET_ERROR),
    );
  }

  login = async (): Promise<void> => {
    // A double click must not use up two attempts.
    if (this.isLoading) return;
    const credentials = this.userCredentials;
    if (!Validate.testEmail(credentials.email) || !credentials.password) return notify('error', 'login.notValid');
    try {
      const user = await this.awaitAnswer(this.api.login(credentials));
      if (!isPlainObject(user)) throw { message: 'system.errorHttpParse' } satisfies RequestFailure;
      this.setUser(user as UserRecord);
      await this.awaitAnswer(loadPages());
    } catch (failure) {
      this.showRefusal(failure);
    }
  };

  remindPassword = async (): Promise<void> => {
    if (this.isLoading) return;
    const { email } = this.userCredentials;
    if (!Validate.testEmail(email)) return notify('error', 'login.notValid');
    if (this.forgotTime !== null && this.now() <= this.forgotTime + REMIND_AGAIN_AFTER_MS) {
      return notify('info', 'login.forgot.yourEmailSend');
    }
    this.forgotTime = null;
    try {
      const answer = (await this.awaitAnswer(this.api.forgot({ email }))) as { code?: number } | null;
      Notify.close();
      const isRepeated = answer?.code === LINK_ALREADY_SENT;
      notify('info', isRepeated ? 'login.forgot.yourEmailSend' : 'login.forgot.checkYourEmail');
      this.forgotTime = this.now();
      this.clearCredentials();
    } catch (failure) {
      if (isRequestFailure(failure) && failure.code === LINK_ALREADY_SENT) this.forgotTime = this.now();
      showLoginFailure(failure);
    }
  };

  setNewPassword = async (): Promise<void> => {
    if (this.isLoading) return;
    const { password } = this.userCredentials;
    if (!password) return notify('error', 'login.notValid');
    if (!PasswordCheck.check(password)) return;
    try {
      await this.awaitAnswer(this.api.reset({ password, resetToken: this.resetToken }));
      Notify.close();
      this.show(LoginPanes.LOGIN);
    } catch (failure) {
      showLoginFailure(failure);
    }
  };

  /** Starts single sign-on. A browser leaves the app and returns to the page "successLogin". */
  redirectToKeycloak(): void {
    const { nServiceUrl = '' } = AppConfig.server;
    const address = nServiceUrl.replace('/nrs', '') + KEYCLOAK_LINK;
    if (globalThis.phoneBridge) return this.signOnInApp(address);
    SignOnMark.leave();
    DraftStorage.leavePage();
    this.leaveFor(address);
  }

  /** Completes single sign-on on a phone, given the address that it redirected to. */
  onSuccessLogin(route: string): void {
    const result: SignOnResult = PathUtils.getQueryStringParams(route.split('?')[1]);
    if (result.accessToken) {
      acceptSignOn(result);
      this.backPage = undefined;
      this.controller.openMainPage();
    }
    if (result.errorCode) this.showError(result.errorCode);
  }

  setBackPage({ pageId, params, userId }: Omit<LoginPageParams, 'routeParams'>): void {
    // Somebody may have followed a link and given up the sign-on.
    if (!pageId) return StoredBackPage.clear();
    const args = Object.entries(params).filter(([key]) => key !== 'sys-invite');
    const url = [`/${pageId}`, ...args.map(([key, value]) => `${key}=${value}`)].join('/');
    this.backPage = { id: pageId, url, userId };
    if (AppConfig.features.keyCloak) StoredBackPage.save(this.backPage);
  }

  /** Opens the pane for a new password; the address is "start", "reset" and the token. */
  switchToResetPane(routeKeys: readonly string[]): void {
    if (!Array.isArray(routeKeys)) return logger.error('route params is empty ', routeKeys);
    this.resetToken = routeKeys[2] ?? '';
    this.backPage = undefined;
    this.currentPane = LoginPanes.RESET_PASSWORD;
  }

  switchToStartPage(): void {
    if (this.canChooseOrganisation()) this.currentPane = LoginPanes.SUBNET_LOGIN;
    else this.enterAsConfigured();
  }

  tryLogin(): void {
    this.errorCode = null;
    this.switchToStartPage();
  }

  forgotPassword(): void {
    // A wrong password is no longer what the user is busy with.
    Notify.close();
    this.show(LoginPanes.FORGOT_PASSWORD);
  }

  get canGoBack(): boolean {
    return PASSWORD_PANES.includes(this.currentPane);
  }

  goBack(): void {
    if (this.canGoBack) this.show(LoginPanes.LOGIN);
  }

  /** Leaves the organisation. */
  goOut(): void {
    if (!globalThis.phoneBridge) return;
    this.leaveOrganisation();
    this.orgUrl = '';
  }

  contactSupport(): void {
    const { questionUrl, siteUrl } = AppConfig.techSupport ?? {};
    const address = questionUrl ?? siteUrl;
    if (address) LinkUtils.openLinkInNewTab(address);
  }

  private leaveOrganisation(): void {
    runInAction(() => (this.currentPane = LoginPanes.SUBNET_LOGIN));
    this.subnet.logout();
  }

  private canChooseOrganisation(): boolean {
    return !this.subnet.hasSubnetDomain() && !this.host.isDevDomain() && !AppConfig.features.skipSubnetPage;
  }

  private enterAsConfigured(): void {
    if (AppConfig.features.keyCloak) this.redirectToKeycloak();
    else runInAction(() => (this.currentPane = LoginPanes.LOGIN));
  }

  private enterOrganisation(address: string, onEntered: () => void, onRefused = () => {}): void {
    this.subnet.login(address, (hasFailed) =>
      runInAction(() => {
        this.isLoading = false;
        if (!hasFailed) return onEntered();
        // Without a network, every address fails.
        notify('error', navigator.onLine ? 'login.subnet.notValid' : 'system.checkServConn');
        onRefused();
      }),
    );
  }

  /** Redirects from a host that serves all organisations to the organisation's own host. */
  private redirectToNewClientApp(address: string): void {
    if (this.host.isCommonDomain()) this.leaveFor(this.host.createUrl(address));
  }

  private signOnInApp(address: string): void {
    const page = globalThis.phoneBridge?.inAppBrowser?.open(address, '_target', 'clearcache=yes');
    let hasLanded = false;
    page?.on('loadstart', ({ url }) => {
      if (hasLanded || !url.includes('successLogin')) return;
      hasLanded = true;
      page.close();
      this.onSuccessLogin(url.split('/#/')[1] ?? '');
    });
    page?.on('exit', () => {
      if (!hasLanded) this.leaveOrganisation();
    });
  }

  private async awaitAnswer<Answer>(answer: Promise<Answer>): Promise<Answer> {
    runInAction(() => (this.isLoading = true));
    try {
      return await answer;
    } finally {
      runInAction(() => (this.isLoading = false));
    }
  }

  private setUser(user: UserRecord): void {
    this.user.setUser(user);
    Notify.close();
    if (!user.accessToken) notify('error', 'login.loginError');
    translate.setLang(user.lang || translate.getDefaultLang());
    this.clearCredentials();
    this.openFirstUrl(user.id);
  }

  private openFirstUrl(userId: string | undefined): void {
    const { backPage } = this;
    // Cleared, so that the next user of this device is not sent there.
    this.backPage = undefined;
    // The user may have stepped back to another page's address, under which he still saw this one. Written again, it
    // would open nothing.
    Route.pushState('/login');
    if (backPage && isMeantFor(userId, backPage)) Route.pushState(backPage.url);
    else this.controller.openMainPage();
  }

  private showRefusal(failure: unknown): void {
    if (!isRequestFailure(failure)) return showLoginFailure(failure);
    const { code, response, message = '' } = failure;
    const left = (response as { message?: string | number } | null)?.message ?? '';
    const isWarned = code === WRONG_CREDENTIALS && Number.parseInt(String(left)) < MANY_ATTEMPTS;
    const text = isWarned ? `${message}. ${translate.getTranslate('login.attemptsLeft')}${left}` : message;
    showFailure(failure, text);
  }

  private showError(code: string): void {
    this.errorCode = code;
    this.currentPane = LoginPanes.ERROR;
  }

  private show(pane: LoginPane): void {
    runInAction(() => (this.currentPane = pane));
    this.clearCredentials();
  }

  private type(change: Partial<Credentials>): void {
    runInAction(() => (this.userCredentials = { ...this.userCredentials, ...change }));
  }

  private clearCredentials(): void {
    runInAction(() => (this.userCredentials = NO_CREDENTIALS));
  }
}
