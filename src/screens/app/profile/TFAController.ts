import type { AuthenticatorParams } from '~/entities/user/TfaApiService';
import type { UserAuthenticatorType } from '~/entities/user/UserAuthenticatorType';
import type { UserController } from '~/entities/user/UserController';

type Requests = Pick<UserController, 'getAuthenticatorParams' | 'updateAuthenticatorParams' | 'validationCode'>;

/** The requests that set up an authenticator app. Failures reach the caller. */
export class TFAController {
  constructor(private readonly user: Requests) {}

  getAuthenticatorParams(type: UserAuthenticatorType): Promise<AuthenticatorParams> {
    return this.user.getAuthenticatorParams(type);
  }

  /** Replaces the key, so that codes of the former one are refused. */
  async updateAuthenticatorParams(type: UserAuthenticatorType): Promise<AuthenticatorParams> {
    return (await this.user.updateAuthenticatorParams(type)).data;
  }

  validation(type: UserAuthenticatorType, code: string): Promise<void> {
    return this.user.validationCode(type, code);
  }
}
