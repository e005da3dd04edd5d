import { AppConfig } from '~/kernel/config/AppConfig';
import { isForeignPage } from '~/kernel/text/isForeignPage';
import { isJson } from '~/kernel/text/isJson';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { CurrentUser } from './CurrentUser';

export interface RenewedToken {
  response: string;
}

const REFRESH_TIMEOUT_MS = 40_000;
const RETRY_MS = 5000;
/** Reached after ten minutes. A server that keeps refusing a token in this way would otherwise be asked for ever. */
const MOST_DOUBTFUL_ANSWERS = 120;
/** The token is refused, or the server has no renewal. */
const NOT_FOUND = 404;
const CLEAR_REFUSALS = [401, NOT_FOUND, 405];

interface Outcome {
  /** What the server has said of the token. Without it, the renewal has to be repeated. */
  answer?: Partial<RenewedToken> | null;
  isDoubtful?: boolean;
}

/**
 * Whether a failure may come from a proxy, or from a server that has not even looked at the token. A server without a
 * renewal sends a page; a load balancer without a server may say so in plain words.
 */
function mayComeFromElsewhere(status: number, text: string): boolean {
  if (RequestUtils.isServerErrorStatus(status)) return !isJson(text);
  if (status === NOT_FOUND && text && !isForeignPage(text)) return !isJson(text);
  return !CLEAR_REFUSALS.includes(status) && isForeignPage(text);
}

/** Not through the REST client, which would report a refusal as another token error. */
async function requestToken(headers: Record<string, string>): Promise<Outcome> {
  const { nServiceUrl, serviceUrl } = AppConfig.server;
  const signal = AbortSignal.timeout(REFRESH_TIMEOUT_MS);
  try {
    const answer = await fetch(`${nServiceUrl || serviceUrl}/login/refresh`, { method: 'POST', headers, signal });
    if (RequestUtils.isBusyStatus(answer.status)) return {};
    // Throws if the connection breaks in the middle of the answer, or if a proxy has sent a page of its own.
    if (answer.ok) return { answer: await answer.json() };
    return mayComeFromElsewhere(answer.status, await answer.text()) ? { isDoubtful: true } : { answer: {} };
  } catch {
    return {};
  }
}

function readToken(answer: Partial<RenewedToken> | null): RenewedToken {
  if (!answer?.response) throw new Error('no new token');
  return { response: answer.response };
}

/** Requests a new access token. Concurrent callers of one session share one request. */
export class TokenRefresherClass {
  private running: { token: string; answer: Promise<RenewedToken> } | undefined;

  constructor(private readonly user = CurrentUser) {}

  update(onSuccess: (answer: RenewedToken) => void, onFailure: () => void): void {
    const token = this.user.getToken();
    // The renewal of a former user's token must not answer the next user.
    if (this.running?.token !== token) {
      const running = (this.running = { token, answer: this.renew(token) });
      const end = () => {
        if (this.running === running) this.running = undefined;
      };
      running.answer.then(end, end);
    }
    void this.running.answer.then(onSuccess, onFailure);
  }

  /**
   * Retries until the server answers or the session changes. A failure ends the session and discards all unsent work,
   * so a lost connection must not count as one.
   */
  private async renew(token: string): Promise<RenewedToken> {
    let doubtful = 0;
    while (token === this.user.getToken()) {
      const { answer, isDoubtful } = await requestToken({ ...RequestUtils.getHeaders(), 'x-auth-token': token });
      if (answer !== undefined) return readToken(answer);
      doubtful = isDoubtful ? doubtful + 1 : 0;
      if (doubtful > MOST_DOUBTFUL_ANSWERS) break;
      await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
    }
    throw new Error('the session has changed, or cannot be renewed');
  }
}

export const TokenRefresher = new TokenRefresherClass();
