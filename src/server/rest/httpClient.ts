import axios from 'axios';
import axiosRetry, { isNetworkOrIdempotentRequestError } from 'axios-retry';
import { QueryBuilder } from './QueryBuilder';

declare module 'axios' {
  interface AxiosRequestConfig {
    /**
     * Whether the request may be sent again when it got no answer: the server may have done the work already. False for
     * a POST and true for the other methods, unless given. Never set it for a copy, an import, an invitation, a mail, a
     * report, or a creation without an id made by the client.
     */
    isRepeatable?: boolean;
  }
}

const RETRIES = 3;
const RETRY_DELAY_MS = 100;

/**
 * The HTTP client of both REST services. It repeats a repeatable request after a lost connection, and after a server
 * error too when its method is idempotent.
 *
 * Chromium itself resends any request when a reused connection closes before the first byte of the answer. A page has
 * no switch for that, so only the server can rule out that such a POST does its work twice.
 */
export const httpClient = axios.create({
  paramsSerializer: { serialize: (params) => QueryBuilder.addParams('', params).slice(1) },
});

axiosRetry(httpClient, {
  retries: RETRIES,
  retryDelay: () => RETRY_DELAY_MS,
  retryCondition(error) {
    const { method, isRepeatable = method !== 'post' } = error.config ?? {};
    return isRepeatable && isNetworkOrIdempotentRequestError(error);
  },
});
