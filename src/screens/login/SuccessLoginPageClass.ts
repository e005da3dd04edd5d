import { KeyValueRegistry } from '~/kernel/storage/KeyValueRegistry';
import { localStore } from '~/kernel/storage/localStore';
import { Calverin } from '~/page-framework/app/Calverin';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { Route } from '~/page-framework/router/Route';
import { acceptSignOn, type SignOnResult } from './acceptSignOn';
import { AddressQuery } from './AddressQuery';
import { type BackPage, isMeantFor } from './LoginViewModel';
import { SignOnMark } from './SignOnMark';

const BACK_PAGE_KEY = 'back-page';

/** Where single sign-on sends a browser back to. */
export class SuccessLoginPageClass extends BasePageClass {
  constructor() {
    super({ id: 'successLogin', alias: 'successLogin', weight: 116 });
  }

  override onBeforeShow(): void {
    const result: SignOnResult = AddressQuery.takeLanding();
    if (result.accessToken) this.enter(result);
    else if (result.errorCode) Route.pushState(`login/?errorCode=${encodeURIComponent(result.errorCode)}`);
    // A step back from the page that the sign-on opened.
    else Calverin.openMainPage();
  }

  private enter(result: SignOnResult): void {
    // Nobody must get back to this page, which is empty, after his next login.
    KeyValueRegistry.remove('loginPageParams');
    // This tab has not started a sign-on. A forged link could log its reader in to the sender's account.
    if (!SignOnMark.take()) return Calverin.openMainPage();
    acceptSignOn(result);
    const backPage = this.readBackPage();
    // The page is forgotten even if this user may not open it: the next user must not be sent there.
    localStore.remove(BACK_PAGE_KEY);
    if (!backPage || !isMeantFor(result.userId, backPage)) return Calverin.openMainPage();
    Route.pushState(backPage.url);
  }

  private readBackPage(): BackPage | null {
    try {
      return JSON.parse(localStore<string>(BACK_PAGE_KEY) ?? 'null') as BackPage | null;
    } catch {
      return null;
    }
  }
}
