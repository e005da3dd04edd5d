import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import type { JsonRequest } from './FileRequester';
import { usualSheetRules } from './SheetRules';

const ATTEMPTS = 3;
const LISTENERS = '.sheet-requester';

interface SheetRequest extends Pick<JsonRequest, 'resend' | 'isUsable'> {
  /** Groups requests, so that `abortGets` can cancel them together. */
  fileType?: string;
  onDone?: (error: boolean, result: unknown) => void;
  onProgress?: (progressData: SheetProgress) => void;
}

interface Job extends SheetRequest {
  readonly url: string;
  percent: number;
  isDownloaded?: boolean;
  request?: { stop(): void };
}

/** In percent, added up: 100 for each request. */
export interface SheetProgress {
  total: number;
  loaded: number;
}

/** Gets the files of a sheet, a few at a time. */
export class SheetRequester {
  private waiting: Job[] = [];
  private readonly running = new Set<Job>();
  private batch: readonly Job[] = [];
  private onProgress: ((progress: SheetProgress) => void) | undefined;
  private last = { error: false, code: 0 };

  constructor(private readonly engine: Engine) {}

  /**
   * Queues a request, which `startRequests` starts. Returns false for a duplicate address, and never calls its
   * `onDone`.
   */
  getJson(url: string, options: SheetRequest | SheetRequest['onDone']): boolean {
    const request = typeof options === 'function' ? { onDone: options } : options;
    if ([...this.waiting, ...this.running].some((job) => job.url === url)) return false;
    this.waiting.push({ ...request, url, percent: 0 });
    return true;
  }

  startRequests(): void {
    this.batch = [...this.running, ...this.waiting];
    for (const job of this.batch) job.percent = 0;
    this.next();
  }

  /** Starts waiting requests, or raises `_onAllLoaded` if nothing is left. */
  next(): void {
    const { parallelRequests } = this.engine.profile.sheets ?? usualSheetRules;
    // Files that are being parsed do not count, so that the connection is never idle.
    const countDownloading = () => [...this.running].filter((job) => !job.isDownloaded).length;
    while (this.waiting.length && countDownloading() < parallelRequests) this.run(this.waiting.shift()!);
    if (!this.isLoaded()) return;
    const { error, code } = this.last;
    this.last = { error: false, code: 0 };
    this.engine.bus.trig(EngineEvents.requester._onAllLoaded, error, code);
  }

  /** Runs once, with the error and the code of the request that ended last. */
  onAllLoaded(callback: (error: boolean, code: number) => void): void {
    this.engine.bus.one(EngineEvents.requester._onAllLoaded, LISTENERS, (error, code) => {
      callback(error, code);
    });
  }

  onSheetProgress(callback: (progress: SheetProgress) => void): void {
    this.onProgress = callback;
  }

  stopProgress(): void {
    this.onProgress = undefined;
  }

  dropCbs(): void {
    this.stopProgress();
    this.engine.bus.off(LISTENERS);
  }

  /** Cancels the requests of a type, or all, without calling their `onDone`. */
  abortGets(fileType?: string): void {
    const isOfType = (job: Job) => !fileType || job.fileType === fileType;
    this.waiting = this.waiting.filter((job) => !isOfType(job));
    for (const job of [...this.running].filter(isOfType)) {
      this.running.delete(job);
      job.request?.stop();
    }
    if (!this.running.size) this.last = { error: false, code: 0 };
    if (!this.isLoaded()) this.next();
  }

  isLoaded(): boolean {
    return !this.waiting.length && !this.running.size;
  }

  private run(job: Job): void {
    const { url, resend = ATTEMPTS, isUsable, onDone } = job;
    this.running.add(job);
    job.request = this.engine.files.getJSON({
      url,
      resend,
      isUsable,
      onProgress: (total, loaded) => this.showProgress(job, (loaded / total) * 100),
      onDownloaded: () => {
        job.isDownloaded = true;
        this.next();
      },
      onComplete: (error, code, result) => {
        this.showProgress(job, 100);
        // A progress listener may have cancelled the request.
        if (!this.running.delete(job)) return;
        this.last = { error, code };
        onDone?.(error, result);
        this.next();
      },
    });
  }

  private showProgress(job: Job, percent: number): void {
    job.percent = percent;
    const loaded = this.batch.reduce((sum, each) => sum + each.percent, 0);
    const progressData = { total: 100 * this.batch.length, loaded };
    this.onProgress?.(progressData);
    job.onProgress?.(progressData);
  }
}
