import { ClientException } from '../base/ClientException';
import { extendTimeout } from './extendTimeout';

/** A download got no answer, was aborted, or ended with an error status. */
export class DownloadFailure extends ClientException {
  constructor(
    message: string,
    readonly isTimeout = false,
  ) {
    super(message);
  }
}

interface Contents {
  text: string;
  blob: Blob;
}

export interface DownloadOptions {
  signal?: AbortSignal;
  /** How long the connection may be silent. */
  timeoutMs?: number;
  /** `total` is 0 if the server does not send it. */
  onProgress?: (loaded: number, total: number) => void;
}

export type Download = <Type extends keyof Contents>(
  address: string,
  type: Type,
  options?: DownloadOptions,
) => Promise<Contents[Type]>;

/** Downloads a file, without retries. Status 0 counts as success: local files on the phone answer with it. */
export const download: Download = (address, type, { signal, timeoutMs = 0, onProgress } = {}) =>
  new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    const fail = (reason: string, isTimeout?: boolean) => reject(new DownloadFailure(reason, isTimeout));
    request.onload = () => (request.status < 400 ? resolve(request.response) : fail(`status ${request.status}`));
    request.onerror = () => fail('no answer');
    request.onabort = () => fail('aborted');
    request.ontimeout = () => fail('timeout abort', true);
    request.onprogress = ({ loaded, total, lengthComputable }) =>
      onProgress?.(loaded, lengthComputable ? total : Number(request.getResponseHeader('Content-Length')));
    request.open('GET', address);
    request.responseType = type;
    request.timeout = timeoutMs;
    if (timeoutMs) request.addEventListener('progress', extendTimeout(timeoutMs));
    if (signal?.aborted) return fail('aborted');
    // The listener is removed at the end: a signal that outlives the request would keep its response in memory.
    const abort = () => request.abort();
    signal?.addEventListener('abort', abort);
    request.onloadend = () => signal?.removeEventListener('abort', abort);
    request.send();
  });
