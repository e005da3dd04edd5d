import { busEvent, eventTable } from '../eventTable';

export interface TokenError {
  code?: number;
}

/** What happens to requests, whichever layer sent them. */
export const RequestEvents = eventTable('request', {
  noAuthRequest: busEvent(),
  /** The server has not accepted a request's token. */
  tokenError: busEvent<[error: TokenError, refusedToken: string | undefined]>(),
  serverErrorRequest: busEvent(),
  /** A request got no answer, from whichever server. */
  noAnswer: busEvent(),
  /** Requests that were refused for the former token may be repeated. */
  tokenRenewed: busEvent(),
});
