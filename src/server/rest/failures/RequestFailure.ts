import type { ServerCode } from '../codes/ServerCodes';

/** No answer came. Both request layers use this code. */
export const NO_CONNECTION_CODE = 1000;

/**
 * The message of a creation that was not answered in time. The server may still carry it out, and the user must not
 * make a second item without knowing that.
 */
export const MAY_BE_CREATED = 'system.mayBeCreated';

/** A proxy has lost its patience before us. The server may go on with a long copy or import all the same. */
export const GATEWAY_TIMEOUT = 504;

/**
 * What a failed request rejects with: the server's error body with a `message` for the user; or the response itself,
 * with its body under `data`; or the code of a lost connection. A cancelled request rejects with `undefined`.
 */
export interface RequestFailure {
  /** The status that the server wrote into the body, which may differ from the HTTP status. */
  status?: number;
  code?: ServerCode;
  /** A text or a translation key; empty when there is nothing to show. */
  message?: string;
  error?: unknown;
  response?: unknown;
  headers?: unknown;
  data?: unknown;
}
