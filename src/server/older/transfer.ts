import { AppConfig } from '~/kernel/config/AppConfig';
import { isPlainObject } from '~/kernel/values/isPlainObject';
import type { HttpAnswer } from './HttpResult';

export interface TransferOptions {
  url?: string;
  /** "POST" unless given. */
  type?: string;
  headers?: Readonly<Record<string, string>>;
  /** The fields of a plain object are sent as a form, or in the address of a GET. */
  data?: unknown;
  /** False: a plain object is no form. */
  processData?: boolean;
  /** Without one the body decides, which a multipart form needs for its boundary. */
  contentType?: string | false;
  /** False: no answer of an earlier request is used. */
  cache?: boolean;
  /** Milliseconds. */
  timeout?: number;
  xhr?: () => XMLHttpRequest;
}

const TIMEOUT_MS = 40_000;

/** Sends one request and reports its end once, whatever it is; returns a function that aborts it without a report. */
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
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    if (contentType) request.setRequestHeader('Content-Type', contentType);
    request.send(body);
  } catch (failure) {
    // An address that the user has typed may be none.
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

/** The total is taken once, and is 0 when nobody tells it. */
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
