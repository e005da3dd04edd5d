import { GATEWAY_TIMEOUT, MAY_BE_CREATED } from '~/server/rest/failures/RequestFailure';
import { isRequestFailure } from '~/server/rest/failures/isRequestFailure';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { ANSWER_TIMEOUT_MS, type RestService } from '~/server/rest/RestService';
import type { UserRecord } from '~/server/session/CurrentUser';

export interface Credentials {
  email: string;
  password: string;
}

const hasNoAnswer = (failure: unknown) =>
  RequestUtils.isLostConnectionError(failure) || (isRequestFailure(failure) && failure.status === GATEWAY_TIMEOUT);

/**
 * The requests of a user who is not logged in yet. None is repeated: each login uses up an attempt, and each reset its
 * token. The login page is covered until the answer, so a silent connection must not last for ever.
 */
export class LoginApiService {
  constructor(
    private readonly restService: RestService,
    private readonly resourceName: string,
  ) {}

  /** Resolves with the record that becomes the current user. */
  login(credentials: Credentials): Promise<UserRecord> {
    return this.post('', credentials) as Promise<UserRecord>;
  }

  loginTfa(data: object): Promise<UserRecord> {
    return this.post('/2fa', data) as Promise<UserRecord>;
  }

  /** Sends a mail with a reset token. */
  forgot(data: { email: string }): Promise<unknown> {
    return this.post('/forgot', data);
  }

  /** Without an answer the password may have been set, and the failure says so. */
  async reset(data: { password: string; resetToken: string }): Promise<unknown> {
    try {
      return await this.post('/reset', data);
    } catch (failure) {
      throw hasNoAnswer(failure) ? { message: MAY_BE_CREATED } : failure;
    }
  }

  private post(path: string, data: object): Promise<unknown> {
    return this.restService.post(this.resourceName + path, { data, timeout: ANSWER_TIMEOUT_MS }).asPromise();
  }
}
