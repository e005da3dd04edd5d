import { KeyValueRegistry } from '~/kernel/storage/KeyValueRegistry';
import { Calverin } from '~/page-framework/app/Calverin';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { Route } from '~/page-framework/router/Route';
import { acceptSignOn, type SignOnResult } from './acceptSignOn';
import { AddressQuery } from './AddressQuery';
import { isMeantFor, StoredBackPage } from './LoginViewModel';
import { SignOnMark } from './SignOnMark';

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
    const backPage = StoredBackPage.read();
    // The page is forgotten even if this user may not open it: the next user must not be sent there.
    StoredBackPage.clear();
    if (!backPage || !isMeantFor(result.userId, backPage)) return Calverin.openMainPage();
    Route.pushState(backPage.url);
  }
}
