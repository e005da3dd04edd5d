import type { Release } from '~/kernel/base/Release';
import { AppConfig } from '~/kernel/config/AppConfig';
import { AppInfo } from '~/kernel/config/AppInfo';
import { loadPages } from '~/kernel/ports/loadPages';
import { KeyValueRegistry } from '~/kernel/storage/KeyValueRegistry';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { CurrentUser } from '~/server/session/CurrentUser';
import { Calverin, type LoginPageParams } from '~/page-framework/app/Calverin';
import { TopDomElements } from '~/page-framework/core/TopDomElements';
import { dom, type Elements } from '~/page-framework/dom/dom';
import { SubnetBranding } from '~/page-framework/organisation/SubnetBranding';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { loadScreen } from '~/components/root/loadScreen';
import { AddressQuery } from './AddressQuery';
import { LoginPanes } from './LoginPanes';
import { LoginViewModel } from './LoginViewModel';

const BODY_CLASS = 'page-login-bg';
const START_PARAMETERS = 'loginPageParams';

/** A placeholder that looks like the loading overlay, shown until the login screen has loaded. */
const WAITING = `<div>
  <div class="kv-loading kv-loading-no-animate">
    <div class="subnet-logo subnet-logo-default"></div>
    <div class="kv-loading-progress"></div>
  </div>
</div>`;

const importScreen = () => import('./drawLoginScreen');

/** The page on which everybody without a session begins. */
export class LoginPageClass extends BasePageClass {
  private endScreen?: Release;

  constructor(private readonly model = new LoginViewModel()) {
    super({ id: 'login', alias: 'login', weight: 2 });
    model.install();
    // Without a session the screen is certain to be needed, so it loads in parallel with the app's start.
    if (!CurrentUser.isLoggedIn()) importScreen().catch(() => {});
  }

  override prepareDomContent(content: Elements): void {
    this.model.begin({ errorCode: AddressQuery.read().errorCode });
    const place = dom.parse(WAITING);
    content.empty().append(place).addClass('page-login-keycloak');
    // The rest of the app gets ready while the user types.
    content.one('focusin', () => void Promise.all([awaitStartContexts(), loadPages()]));
    this.endScreen?.();
    this.endScreen = loadScreen(importScreen, ({ drawLoginScreen }) => drawLoginScreen(place[0]!, this.model));
  }

  override onShow(): void {
    // The language of the user, who has just logged in, has drawn the page anew.
    if (CurrentUser.isLoggedIn()) return;
    TopDomElements.addClassToBody(BODY_CLASS);
    this.showOrganisation();
    this.model.onShow();
    const start = KeyValueRegistry.get<LoginPageParams>(START_PARAMETERS);
    KeyValueRegistry.remove(START_PARAMETERS);
    if (start && this.model.currentPane === LoginPanes.ERROR) return;
    if (start) this.model.setBackPage(start);
    if (start?.pageId === 'start' && start.routeParams.includes('reset')) {
      return this.model.switchToResetPane(start.routeParams);
    }
    this.model.checkSubnetByDomain();
    this.model.switchToStartPage();
  }

  override onBeforeChange(isIn: boolean): void {
    if (!isIn) TopDomElements.removeClassFromBody(BODY_CLASS);
  }

  override onRouteChanged(): void {
    const pane = RouteCommander.getKey('pane');
    if (pane !== undefined) this.model.checkSubnetByDomain(pane);
  }

  override onHide(): void {
    this.model.onHide();
  }

  private showOrganisation(): void {
    const { content } = this;
    SubnetBranding.setLogo(content?.find('.subnet-logo'));
    SubnetBranding.setTitle(content?.find('.subnet-title'));
    const isSingle = Boolean(AppConfig.subnet.isSingle) || !AppInfo.isCommonDomain();
    content?.toggleClass('subnet-is-single', isSingle).toggleClass('subnet-inside', Calverin.isCorporate());
  }
}
