import { AppConfig } from '~/kernel/config/AppConfig';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { CurrentUser } from './CurrentUser';

export interface RenewedToken {
  response: string;
}

const REFRESH_TIMEOUT_MS = 40_000;
const RETRY_MS = 5000;

/** Not through the REST client, which would report a refusal as another token error. */
async function requestToken(headers: Record<string, string>): Promise<Partial<RenewedToken> | undefined> {
  const { nServiceUrl, serviceUrl } = AppConfig.server;
  const signal = AbortSignal.timeout(REFRESH_TIMEOUT_MS);
  try {
    const answer = await fetch(`${nServiceUrl || serviceUrl}/login/refresh`, { method: 'POST', headers, signal });
    if (RequestUtils.isBusyStatus(answer.status)) return undefined;
    // Throws if the connection breaks in the middle of the answer, or if a proxy has sent a page of its own.
    return answer.ok ? await answer.json() : {};
  } catch {
    return undefined;
  }
}

function readToken({ response }: Partial<RenewedToken>): RenewedToken {
  if (!response) throw new Error('no new token');
  return { response };
}

/** Requests a new access token. Concurrent callers share one request. */
export class TokenRefresherClass {
  private running: Promise<RenewedToken> | undefined;

  constructor(private readonly user = CurrentUser) {}

  update(onSuccess: (answer: RenewedToken) => void, onFailure: () => void): void {
    this.running ??= this.renew().finally(() => (this.running = undefined));
    void this.running.then(onSuccess, onFailure);
  }

  /**
   * Retries until the server answers or the session changes. A failure ends the session and discards all unsent work,
   * so a lost connection must not count as one.
   */
  private async renew(): Promise<RenewedToken> {
    const token = this.user.getToken();
    while (token === this.user.getToken()) {
      const answer = await requestToken({ ...RequestUtils.getHeaders(), 'x-auth-token': token });
      if (answer) return readToken(answer);
      await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
    }
    throw new Error('the session has changed');
  }
}

export const TokenRefresher = new TokenRefresherClass();
