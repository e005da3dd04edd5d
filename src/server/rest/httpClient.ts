import axios from 'axios';
import axiosRetry from 'axios-retry';
import { QueryBuilder } from './QueryBuilder';

const RETRIES = 3;
const RETRY_DELAY_MS = 100;

/**
 * Sends for both REST clients. A lost connection repeats every request, also a POST that may have arrived: the servers know a
 * repeated entity by its id. A server failure repeats only what is safe to repeat.
 */
export const httpClient = axios.create({
  paramsSerializer: { serialize: (params) => QueryBuilder.addParams('', params).slice(1) },
});

axiosRetry(httpClient, { retries: RETRIES, retryDelay: () => RETRY_DELAY_MS });
