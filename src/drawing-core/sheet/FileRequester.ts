/*
 * Delivers parsed JSON by URL, from the device's cache if a usable copy is there and otherwise by
 * download. Failures travel up as a `FileFailure` with the code for the host, and `run` turns
 * either result into a single `onComplete` call. One abort signal per request passes through every
 * step, and each step that reports or stores something checks it first. All requests of an
 * instance share one `JsonReader`, and so its workers.
 */
import { ClientException } from '~/kernel/base/ClientException';
import { formatElapsed } from '~/kernel/base/formatElapsed';
import { type Download, download, DownloadFailure } from '~/kernel/downloads/download';
import type { Engine } from '../engine/Engine';
import { JsonReader } from './JsonReader';

export const FileRequestCodes = { OK: 0, TIMEOUT: 101, NOT_JSON: 102, FAILED: 103 } as const;

/**
 * Passed anew to each attempt, so it does not limit the request as a whole.
 */
const TIMEOUT_MS = 40_000;
const RETRY_PAUSE_MS = 10;

export interface JsonRequest {
  url: string;
  /** The maximum number of attempts. */
  resend?: number;
  /** Returns whether the content is the expected file, and not an error message in its place. */
  isUsable?: (value: unknown) => boolean;
  onProgress?: (total: number, loaded: number) => void;
  /** Called when the response has arrived, before it is parsed. */
  onDownloaded?: () => void;
  /**
   * On failure, `result` holds the message as a string instead of the parsed value.
   */
  onComplete: (error: boolean, code: number, result: unknown) => void;
}

class FileFailure extends ClientException {
  constructor(
    readonly code: number,
    message: string,
  ) {
    super(message);
  }
}

/**
 * A failure with an empty message still gives the host some text.
 */
const messageOf = (failure: unknown) => (failure as Error).message || 'Error JSON Parse';

/** Reads JSON files from the device's cache, or else from the server, and then caches them. */
export class FileRequester {
  private readonly reader = new JsonReader();
  private readonly logger;

  constructor(
    private readonly engine: Engine,
    private readonly get: Download = download,
  ) {
    this.logger = engine.log('requester');
  }

  /** Called when large files are about to be asked for. */
  prepare(): void {
    this.reader.prepare();
  }

  /** `stop`, `abort` and `destroy` all cancel the request; `onComplete` is then never called. */
  getJSON(request: JsonRequest): Record<'stop' | 'abort' | 'destroy', () => void> {
    const stopping = new AbortController();
    const stop = () => stopping.abort();
    void this.run(request, stopping.signal);
    return { stop, abort: stop, destroy: stop };
  }

  private async run(request: JsonRequest, signal: AbortSignal): Promise<void> {
    let outcome: Parameters<JsonRequest['onComplete']>;
    try {
      const copy = await this.readCopy(request, signal);
      if (signal.aborted) return;
      // The copy comes wrapped in an object, so that a file whose content is `null`, `0` or
      // `false` still counts as found.
      outcome = [false, FileRequestCodes.OK, copy ? copy.value : await this.readRemote(request, signal)];
    } catch (failure) {
      outcome = [true, (failure as FileFailure).code, messageOf(failure)];
    }
    // This stands outside the `try`: an exception thrown by the host's callback must not be caught
    // above and reported to it as a failed load.
    if (!signal.aborted) request.onComplete(...outcome);
  }

  /** An unreadable or unusable copy counts as missing, and is replaced by the next download. */
  private async readCopy(request: JsonRequest, signal: AbortSignal): Promise<{ value: unknown } | undefined> {
    const cache = this.engine.profile.sheets?.cache;
    if (!cache?.enable()) return undefined;
    const name = request.url.split('/').at(-1);
    const startedAt = Date.now();
    this.logger.log('read start:', name);
    const text = await new Promise<string | undefined>((resolve) =>
      cache.getFile(request.url, (error, code, content) => {
        this.logger.log('cache: read done;', name, formatElapsed(Date.now() - startedAt), error, code);
        if (error && code === cache.getCodes().NOT_EXISTS)
          this.logger.log('cache: read error: ', name, '; file NOT EXIST');
        this.logger.log('cache: read end -----------');
        // A failed read resolves instead of rejecting, so any cache error merely leads on to the
        // server.
        resolve(error ? undefined : content);
      }),
    );
    if (text === undefined) return undefined;
    try {
      return { value: await this.parse(text, request, signal) };
    } catch (failure) {
      // An abort also makes `parse` throw, which says nothing about the copy, so it is not logged
      // as broken.
      if (!signal.aborted) this.logger.error('the copy on the device is broken', request.url, messageOf(failure));
      return undefined;
    }
  }

  private async readRemote(request: JsonRequest, signal: AbortSignal): Promise<unknown> {
    const cache = this.engine.profile.sheets?.cache;
    const bytes = await this.fetch(request, signal);
    if (!signal.aborted) request.onDownloaded?.();
    // `Promise.all` rejects when `parse` does, so content that is not JSON or is refused by
    // `isUsable` never reaches the cache. The text is kept rather than the value, in which paths
    // may be packed. `hasMod` is asked here, not `enable`, so a cache that is switched off is
    // still written.
    const [value, text] = await Promise.all([this.parse(bytes, request, signal), cache?.hasMod() && bytes.text()]);
    if (text && !signal.aborted) cache!.saveDataToFile(request.url, text);
    return value;
  }

  private async fetch({ url, resend = 1, onProgress }: JsonRequest, signal: AbortSignal): Promise<Blob> {
    const options = {
      signal,
      timeoutMs: TIMEOUT_MS,
      // The host gets the total first, the reverse of the order here, and hears nothing while the
      // total is 0.
      onProgress: (loaded: number, total: number) => total && onProgress?.(total, loaded),
    };
    // `left` includes the current attempt: with `resend` 3 it runs 3, 2, 1, and the failure at 1
    // is thrown. A `resend` of 0 still makes one attempt.
    for (let left = resend; ; left--) {
      try {
        return await this.get(url, 'blob', options);
      } catch (failure) {
        if (!signal.aborted) this.logger.error(url, String(failure));
        if (left <= 1 || signal.aborted) throw this.explain(failure, url);
        await new Promise((resolve) => setTimeout(resolve, RETRY_PAUSE_MS));
      }
    }
  }

  /**
   * Only a timeout keeps its own message. Any other cause is found just in the log, as the host
   * gets a general text with the URL.
   */
  private explain(failure: unknown, url: string): FileFailure {
    const isTimeout = failure instanceof DownloadFailure && failure.isTimeout;
    return isTimeout
      ? new FileFailure(FileRequestCodes.TIMEOUT, failure.message)
      : new FileFailure(FileRequestCodes.FAILED, `Error happens when trying to load ${url}`);
  }

  /**
   * An abort during reading also leaves here as `NOT_JSON`, but the callers check the signal, so
   * the host is never told.
   */
  private async parse(content: Blob | string, { isUsable }: JsonRequest, signal: AbortSignal): Promise<unknown> {
    let value: unknown;
    try {
      value = await this.reader.read(content, signal);
    } catch (failure) {
      throw new FileFailure(FileRequestCodes.NOT_JSON, messageOf(failure));
    }
    if (isUsable && !isUsable(value)) throw new FileFailure(FileRequestCodes.NOT_JSON, 'Unexpected content');
    return value;
  }
}
