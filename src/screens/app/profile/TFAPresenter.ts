import { makeObservable, observable, observableRef, runInAction } from 'mobx';
import { AppConfig } from '~/kernel/config/AppConfig';
import { latestOnly } from '~/kernel/values/latestOnly';
import { showFailure } from '~/server/rest/failures/showFailure';
import { tryAction } from '~/server/rest/failures/tryAction';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { AuthenticatorParams } from '~/entities/user/TfaApiService';
import { UserAuthenticatorType } from '~/entities/user/UserAuthenticatorType';
import { ObjectType } from '~/vocabulary/ObjectType';
import { saveMySettings } from '../saveMySettings';
import { TFAController } from './TFAController';

const NO_PARAMS: AuthenticatorParams = { secret: '', qr: '' };

async function getController(): Promise<TFAController> {
  await awaitStartContexts();
  return new TFAController(DomainContextProvider.controllerByType(ObjectType.USER));
}

const getStoredType = () =>
  (CurrentUser.getUserSettings().tfaType as UserAuthenticatorType | undefined) ?? UserAuthenticatorType.EMAIL;

/**
 * The user's choice of where the second factor of the login comes from. The authenticator app is stored only once a
 * code of it has been accepted.
 */
export class TFAPresenter {
  authenticatorType = getStoredType();
  authenticatorParams = NO_PARAMS;
  showSteps = false;
  readonly androidUrl = AppConfig.googleAuthenticatorUrl?.android;
  readonly iosUrl = AppConfig.googleAuthenticatorUrl?.ios;
  private readonly requests = latestOnly();
  private isChecking = false;

  constructor(
    private readonly controller = getController,
    private readonly saveSettings = saveMySettings,
  ) {
    makeObservable(this, { authenticatorType: observable, authenticatorParams: observableRef, showSteps: observable });
  }

  async setAuthenticatorType(type: UserAuthenticatorType): Promise<void> {
    runInAction(() => (this.authenticatorType = type));
    if (type === UserAuthenticatorType.GOOGLE) {
      const isShown = await this.showParams(async () => (await this.controller()).getAuthenticatorParams(type));
      if (isShown) runInAction(() => (this.showSteps = true));
      return;
    }
    this.setEmptyAuthenticatorParams();
    await this.updateUserAuthenticatorType();
  }

  async updateAuthenticatorParams(): Promise<void> {
    // The authenticator app holds the present key. After a new one, which nobody would see, its codes would be refused.
    if (this.isChecking || !this.showSteps) return;
    const type = this.authenticatorType;
    await this.showParams(async () => (await this.controller()).updateAuthenticatorParams(type));
  }

  async checkVerificationKeyValidation(typed: string): Promise<void> {
    // The apps show "123 456".
    const code = typed.replace(/\s/g, '');
    const type = this.authenticatorType;
    if (!code) return;
    this.isChecking = true;
    const userId = CurrentUser.getUserId();
    const isAccepted = await tryAction(async () => (await this.controller()).validation(type, code));
    // The next user has no key for this choice, and could not log in any more.
    if (!CurrentUser.itsMe(userId)) return;
    if (isAccepted && type === this.authenticatorType) {
      await this.updateUserAuthenticatorType();
      this.setEmptyAuthenticatorParams();
    }
    this.isChecking = false;
  }

  /** If the choice cannot be saved, the stored one is shown again. */
  async updateUserAuthenticatorType(): Promise<void> {
    const isSaved = await this.saveSettings({ tfaType: this.authenticatorType });
    if (!isSaved) this.showStoredType();
  }

  setEmptyAuthenticatorParams(): void {
    this.requests.drop();
    runInAction(() => {
      this.authenticatorParams = NO_PARAMS;
      this.showSteps = false;
    });
  }

  private async showParams(read: () => Promise<AuthenticatorParams>): Promise<boolean> {
    const isNewest = this.requests.next();
    try {
      const params = await read();
      if (isNewest()) runInAction(() => (this.authenticatorParams = params));
      return isNewest();
    } catch (failure) {
      if (!isNewest()) return false;
      showFailure(failure);
      if (!this.showSteps) this.showStoredType();
      return false;
    }
  }

  private showStoredType(): void {
    runInAction(() => (this.authenticatorType = getStoredType()));
  }
}
