import { makeLogger } from '../../base/makeLogger';
import type { FileCallback } from './FileBackend';
import { FileCodes } from './FileCodes';

export type FileJob<Result> = (done: FileCallback<Result>, next: () => void) => void | Promise<void>;

const logger = makeLogger('file-queue');

/** Runs file operations one at a time, in order. A job may call `next` early to let the following ones start. */
export class FileQueue {
  private readonly jobs: (() => void)[] = [];
  private isStarted = false;
  private isBusy = false;
  private isPassing = false;

  /** Jobs that are queued before this call wait for it. */
  startQueue(): void {
    this.isStarted = true;
    this.pass();
  }

  putToQueue<Result>(job: FileJob<Result>, callback?: FileCallback<Result>): void {
    this.jobs.push(() => this.run(job, callback));
    this.pass();
  }

  private run<Result>(job: FileJob<Result>, callback?: FileCallback<Result>): void {
    let hasPassedOn = false;
    const next = () => {
      if (hasPassedOn) return;
      hasPassedOn = true;
      this.isBusy = false;
      this.pass();
    };
    const done: FileCallback<Result> = (...answer) => {
      const answered = callback;
      callback = undefined;
      try {
        answered?.(...answer);
      } catch (failure) {
        logger.error('a callback has failed', failure);
      }
      next();
    };
    const start = async () => job(done, next);
    start().catch((failure: unknown) => {
      logger.error('a job has failed', failure);
      done(true, FileCodes.UNKNOWN);
    });
  }

  /** A loop instead of recursion: many synchronous jobs would overflow the stack. */
  private pass(): void {
    if (!this.isStarted || this.isPassing) return;
    this.isPassing = true;
    while (!this.isBusy && this.jobs.length) {
      this.isBusy = true;
      this.jobs.shift()!();
    }
    this.isPassing = false;
  }
}
