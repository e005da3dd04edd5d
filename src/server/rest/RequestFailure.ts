import type { ServerCode } from './ServerCodes';

/** No answer came. Both request layers use this code. */
export const NO_CONNECTION_CODE = 1000;

/**
 * What a failed request rejects with: the server's error body with a `message` for the user; or the answer itself, its body
 * under `data`; or the code of a lost connection. A cancelled request rejects with nothing.
 */
export interface RequestFailure {
  /** The status that the server wrote into the body, which is not always that of the answer. */
  status?: number;
  code?: ServerCode;
  /** A ready text or a translation key; empty when there is nothing to tell. */
  message?: string;
  error?: unknown;
  response?: unknown;
  headers?: unknown;
  data?: unknown;
}
