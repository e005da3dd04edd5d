import type { RequestOptions, RestService } from '~/server/rest/RestService';
import type { UserRecord } from '~/server/session/CurrentUser';

export interface Credentials {
  email: string;
  password: string;
}

/** The login page is covered while its mail is under way, which a silent connection must not prolong for ever. */
const MAIL_TIMEOUT_MS = 60_000;

/** The requests of a user who is not logged in yet. */
export class LoginApiService {
  constructor(
    private readonly restService: RestService,
    private readonly resourceName: string,
  ) {}

  /** Resolves with the record that becomes the current user. */
  login(credentials: Credentials): Promise<UserRecord> {
    return this.post('', { data: credentials, isRepeatable: true }) as Promise<UserRecord>;
  }

  loginTfa(data: object): Promise<UserRecord> {
    return this.post('/2fa', { data, isRepeatable: true }) as Promise<UserRecord>;
  }

  /** Sends a mail with a reset token. */
  forgot(data: { email: string }): Promise<unknown> {
    return this.post('/forgot', { data, timeout: MAIL_TIMEOUT_MS });
  }

  reset(data: { password: string; resetToken: string }): Promise<unknown> {
    return this.post('/reset', { data, isRepeatable: true });
  }

  private post(path: string, options: RequestOptions): Promise<unknown> {
    return this.restService.post(this.resourceName + path, options).asPromise();
  }
}
