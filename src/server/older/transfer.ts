import { AppConfig } from '~/kernel/config/AppConfig';
import { extendTimeout } from '~/kernel/downloads/extendTimeout';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import type { HttpAnswer } from './HttpResult';

export interface TransferOptions {
  url?: string;
  /** "POST" unless given. */
  type?: string;
  headers?: Readonly<Record<string, string>>;
  /** The fields of a plain object are sent as a form, or in the address of a GET. */
  data?: unknown;
  /** With false, a plain object is not encoded as a form. */
  processData?: boolean;
  /** Without one the browser derives it from the body, which a multipart form needs for its boundary. */
  contentType?: string | false;
  /** With false, a timestamp is added to the address of a GET to bypass the cache. */
  cache?: boolean;
  /** How long the connection may be silent while the answer comes in, in milliseconds. */
  timeout?: number;
  xhr?: () => XMLHttpRequest;
}

const TIMEOUT_MS = 40_000;

/**
 * Sends one request and calls `onEnd` once, on success or failure. Returns a function that aborts it without `onEnd`.
 */
export function transfer(
  options: TransferOptions,
  onProgress: (total: number, done: number) => void,
  onEnd: (answer: HttpAnswer) => void,
): () => void {
  const { type = 'POST', headers = {}, contentType, timeout = TIMEOUT_MS, xhr = () => new XMLHttpRequest() } = options;
  const { address, body } = addressAndBody(type, options);
  const request = xhr();
  const end = (statusText: string) => () => {
    const { status, responseText } = request;
    // Newer protocols carry no status text.
    onEnd({ status, statusText: request.statusText || statusText, responseText });
  };
  request.onload = end('success');
  request.onerror = end('error');
  request.ontimeout = end('timeout');
  watchProgress(request, request, onProgress);
  if (body) watchProgress(request.upload, request, onProgress);
  try {
    request.open(type, address);
    request.timeout = timeout;
    if (timeout) request.addEventListener('progress', extendTimeout(timeout));
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    if (contentType) request.setRequestHeader('Content-Type', contentType);
    request.send(body);
  } catch (failure) {
    // `open` throws for an invalid address, which the user may have typed.
    onEnd({ status: 0, statusText: String(failure), responseText: '' });
  }
  return () => request.abort();
}

function addressAndBody(type: string, { url = '', data, processData = true, cache = true }: TransferOptions) {
  const isForm = processData && isPlainObject(data);
  const fields = new URLSearchParams(isForm ? (data as Record<string, string>) : {});
  if (type !== 'GET') return { address: url, body: (isForm ? fields : data) as XMLHttpRequestBodyInit | undefined };
  if (!cache) fields.set('_', String(Date.now()));
  const separator = url.includes('?') ? '&' : '?';
  return { address: fields.size ? url + separator + fields : url, body: undefined };
}

/** The total is read at the first event, and is 0 if the server does not send it. */
function watchProgress(
  source: XMLHttpRequestEventTarget,
  request: XMLHttpRequest,
  onProgress: (total: number, done: number) => void,
): void {
  let total: number | undefined;
  source.addEventListener('progress', (event) => {
    const { lengthComputable, total: known, loaded } = event as ProgressEvent;
    total ??= lengthComputable ? known : lengthInHeader(request);
    onProgress(total, loaded);
  });
}

const lengthInHeader = (request: XMLHttpRequest) =>
  AppConfig.useContentLengthHeader === false ? 0 : Number(request.getResponseHeader('Content-Length'));
