import type { RestService } from '~/server/rest/RestService';
import type { UserAuthenticatorType } from './UserAuthenticatorType';

/** What an authenticator app is set up with: the key as text, and the address of its QR code. */
export interface AuthenticatorParams {
  secret: string;
  qr: string;
}

/** Sets up the second factor of the login. */
export class TfaApiService {
  constructor(
    private readonly restService: RestService,
    private readonly resourceName: string,
  ) {}

  getAuthenticatorParams(type: UserAuthenticatorType): Promise<AuthenticatorParams> {
    return this.restService.get<AuthenticatorParams>(this.resourceName, { queryParams: { type } }).asPromise();
  }

  updateAuthenticatorParams(type: UserAuthenticatorType): Promise<{ data: AuthenticatorParams }> {
    const path = `${this.resourceName}/update`;
    return this.restService
      .post<{ data: AuthenticatorParams }>(path, { data: { type }, isRepeatable: true })
      .asPromise();
  }

  resendCode(type: UserAuthenticatorType): Promise<unknown> {
    return this.restService.post(`${this.resourceName}/update/resend`, { data: { type } }).asPromise();
  }

  /** Resolves when the server accepts the code. */
  async validationCode(type: UserAuthenticatorType, code: string): Promise<void> {
    await this.restService.post(`${this.resourceName}/validation`, {
      data: JSON.stringify({ type, code }),
      headers: { 'Content-Type': 'text/plain' },
      responseType: 'text',
      isRepeatable: true,
    });
  }
}
