import { AppConfig } from '~/kernel/config/AppConfig';
import { AuthorizedHttp } from '~/server/older/AuthorizedHttp';
import { sendWithNewToken } from '~/server/older/sendWithNewToken';
import { MAY_BE_CREATED } from '~/server/rest/failures/RequestFailure';

type Query = Readonly<Record<string, string | boolean>>;

/** The address below the older server, of a path whose variable parts come from outside. */
const addressOf = (path: readonly string[]) =>
  [AppConfig.server.serviceUrl, ...path.map((part) => encodeURIComponent(part))].join('/');

/** Requests to the outside document systems, all through the main server. Rejects with an `HttpResult`. */
export const PdmRequestUtils = {
  async get<Response>(path: readonly string[], query: Query = {}): Promise<Response> {
    const keys = Object.entries(query).map(([key, value]) => `${key}=${encodeURIComponent(value)}`);
    const url = [addressOf(path), keys.join('&')].filter(Boolean).join('?');
    return (await sendWithNewToken<Response>(() => AuthorizedHttp.get(url))).response!;
  },

  async post<Response>(path: readonly string[], body: object): Promise<Response> {
    return (await sendWithNewToken<Response>(() => AuthorizedHttp.post(addressOf(path), body))).response!;
  },

  /**
   * Makes a plan of a document. The server has to fetch the document first, which may take longer than the time limit.
   */
  makePlan(path: readonly string[], body: object): Promise<unknown> {
    const options = { timeoutErrorMessage: MAY_BE_CREATED };
    return sendWithNewToken(() => AuthorizedHttp.post(addressOf(path), body, options));
  },
};
