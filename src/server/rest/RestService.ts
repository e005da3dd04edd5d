import { type AxiosProgressEvent, type AxiosRequestConfig, isAxiosError, isCancel } from 'axios';
import { Broadcast } from '~/kernel/base/Broadcast';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import { AppConfig } from '~/kernel/config/AppConfig';
import { extendTimeout } from '~/kernel/downloads/extendTimeout';
import { awaitTokenRenewal } from '~/kernel/ports/awaitTokenRenewal';
import { CurrentUser } from '~/server/session/CurrentUser';
import { RequestEvents } from '~/vocabulary/events/RequestEvents';
import { httpClient } from './httpClient';
import { HttpRequest } from './HttpRequest';
import { QueryBuilder, type QueryParams } from './QueryBuilder';
import { readOutcome } from './failures/readOutcome';
import { GATEWAY_TIMEOUT } from './failures/RequestFailure';
import { RequestUtils } from './RequestUtils';

type Method = 'get' | 'post' | 'patch' | 'put' | 'delete';

/** What is not named here goes to the HTTP client: `isRepeatable`, `timeout`, `responseType`, `onUploadProgress`... */
export interface RequestOptions extends Omit<AxiosRequestConfig, 'url' | 'baseURL' | 'method' | 'headers' | 'signal'> {
  queryParams?: QueryParams;
  /** Override the session's headers. */
  headers?: Record<string, string>;
}

export interface UploadOptions<Data> extends RequestOptions {
  data: Data;
  /** Further fields of the form, each sent as JSON text. */
  additionalData?: Readonly<Record<string, unknown>>;
}

/**
 * A silent connection counts as a lost one after this time. A POST that must not be repeated has no limit unless it
 * sets one: the server may still be at work on a report or an import.
 */
export const ANSWER_TIMEOUT_MS = 60_000;

interface RequestDraft {
  path: string;
  method: Method;
  body?: unknown;
  headers?: Record<string, string>;
}

function makeForm(name: string, content: Blob | string, fields: Readonly<Record<string, unknown>> = {}): FormData {
  const form = new FormData();
  for (const [field, value] of Object.entries(fields)) {
    if (value !== undefined) form.append(field, JSON.stringify(value));
  }
  form.append(name, content);
  return form;
}

/**
 * The REST client of the main server. A failed request rejects with a `RequestFailure`. A path that is a full address
 * is used unchanged.
 */
export class RestService {
  get<T = unknown>(path: string, options?: RequestOptions): HttpRequest<T> {
    return this.send({ path, method: 'get' }, options);
  }

  /** Never retried after a lost connection, unless the options set `isRepeatable`. */
  post<T = unknown>(path: string, options?: RequestOptions): HttpRequest<T> {
    return this.send({ path, method: 'post' }, options);
  }

  patch<T = unknown>(path: string, options?: RequestOptions): HttpRequest<T> {
    return this.send({ path, method: 'patch' }, options);
  }

  put<T = unknown>(path: string, options?: RequestOptions): HttpRequest<T> {
    return this.send({ path, method: 'put', headers: { 'Content-Type': 'application/json; charset=UTF-8' } }, options);
  }

  delete<T = unknown>(path: string, options?: RequestOptions): HttpRequest<T> {
    return this.send({ path, method: 'delete' }, options);
  }

  upload<T = unknown>(
    path: string,
    { data, additionalData, ...options }: UploadOptions<Blob>,
    method: Method = 'put',
  ): HttpRequest<T> {
    return this.send({ path, method, body: makeForm('file', data, additionalData) }, options);
  }

  /** Lets the server fetch the file from an address. */
  uploadFromUrl<T = unknown>(
    path: string,
    { data, additionalData, ...options }: UploadOptions<unknown>,
    method: Method = 'put',
  ): HttpRequest<T> {
    return this.send({ path, method, body: makeForm('fileUrl', JSON.stringify(data), additionalData) }, options);
  }

  uploadBase64<T = unknown>(path: string, { data, ...options }: UploadOptions<string>): HttpRequest<T> {
    return this.send({ path, method: 'put', body: { file: data } }, options);
  }

  getRequestConfig(
    { path, method, body, headers: ownHeaders }: RequestDraft,
    { queryParams = {}, headers, ...settings }: RequestOptions = {},
  ): AxiosRequestConfig {
    const isRepeatable = settings.isRepeatable ?? method !== 'post';
    const isUpload = body instanceof FormData || settings.data instanceof FormData;
    return {
      timeout: isRepeatable && !isUpload ? ANSWER_TIMEOUT_MS : undefined,
      url: QueryBuilder.addParams(path, queryParams),
      method,
      baseURL: this.getBaseUrl(),
      headers: { ...RequestUtils.getHeaders(), ...ownHeaders, ...headers },
      data: body,
      ...settings,
    };
  }

  cancelableRequest<T>(config: AxiosRequestConfig): HttpRequest<T> {
    const cancellation = new AbortController();
    const promise = this.run<T>({ ...config, signal: cancellation.signal });
    return new HttpRequest(promise, () => cancellation.abort());
  }

  protected getBaseUrl(): string | undefined {
    return AppConfig.server.nServiceUrl || AppConfig.server.serviceUrl;
  }

  private send<T>(draft: RequestDraft, options?: RequestOptions): HttpRequest<T> {
    return this.cancelableRequest(this.getRequestConfig(draft, options));
  }

  /** A request whose token was refused has had no effect, so it is resent once after the token is renewed. */
  private async run<T>(config: AxiosRequestConfig, mayRepeat = true): Promise<T> {
    const token = config.headers?.['x-auth-token'] as string | undefined;
    const senderId = token && token === CurrentUser.getToken() ? CurrentUser.getUserId() : undefined;
    // Without effect for a server at the page's own address: there the HTTP client has a timer of its own beside the
    // browser's.
    const extend = extendTimeout(config.timeout ?? 0);
    const onDownloadProgress = config.timeout ? ({ event }: AxiosProgressEvent) => extend(event as Event) : undefined;
    const outcome = await httpClient.request({ ...config, onDownloadProgress }).then(readOutcome, readFailure);
    if (outcome.isDone) return outcome.body as T;
    const { failure, tokenError } = outcome;
    if (failure?.status === GATEWAY_TIMEOUT && config.timeoutErrorMessage) failure.message = config.timeoutErrorMessage;
    if (RequestUtils.isLostConnectionError(failure)) Broadcast.trig(RequestEvents.noAnswer);
    if (tokenError) Broadcast.trig(RequestEvents.tokenError, tokenError, token);
    if (!tokenError || !token || !senderId) throw failure;

    await awaitTokenRenewal(token);
    // Rejects like a cancelled request: the end of the session shows its own notice.
    if (senderId !== CurrentUser.getUserId()) throw undefined;
    if (!mayRepeat || token === CurrentUser.getToken()) throw failure;
    const headers = { ...(config.headers as Record<string, string>), ...RequestUtils.getHeaders() };
    return this.run({ ...config, headers }, false);
  }
}

function readFailure(error: unknown) {
  if (isCancel(error)) return readOutcome();
  if (isAxiosError(error) && error.request) return readOutcome(error.response, error.message);
  // Logs only the text: the error object contains the session's headers.
  CommonLogger.error('a request could not be sent', String(error));
  return readOutcome();
}
