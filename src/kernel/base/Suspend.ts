import { makeLogger } from './makeLogger';

type Callback = (...values: never[]) => unknown;
type Kind = 'success' | 'error' | 'abort' | 'always' | 'stopped' | 'progress';

const logger = makeLogger('suspend');
const noCallbacks = (): Record<Kind, unknown[]> => ({
  success: [],
  error: [],
  abort: [],
  always: [],
  stopped: [],
  progress: [],
});

/**
 * The deferred of the older code. The producer settles it once; callbacks may be registered before or after that.
 * Besides being resolved or rejected, it can be aborted (the caller gives up), stopped (dropped silently) and
 * destroyed.
 */
export class Suspend {
  isResolved = false;
  isRejected = false;
  isAborted = false;
  isStopped = false;
  isDestroyed = false;
  args: unknown[] = [];
  private callbacks = noCallbacks();

  resolve(...values: unknown[]): this {
    return this.finish('success', 'isResolved', values);
  }

  reject(...values: unknown[]): this {
    return this.finish('error', 'isRejected', values);
  }

  abort(...values: unknown[]): this {
    if (!this.isDestroyed) this.callbacks = { ...this.callbacks, success: [], error: [] };
    return this.finish('abort', 'isAborted', values);
  }

  /** Calls the `stopped` callbacks and drops all others. */
  stop(...values: unknown[]): this {
    if (this.isDestroyed) return this;
    this.args = values;
    this.callbacks = { ...noCallbacks(), stopped: this.callbacks.stopped };
    this.call('stopped', values);
    this.callbacks.stopped = [];
    this.isStopped = true;
    return this;
  }

  progressing(...values: unknown[]): this {
    this.call('progress', values);
    return this;
  }

  /** Stops, then makes the object inert. */
  destroy(): this {
    this.stop();
    this.callbacks = noCallbacks();
    this.isResolved = this.isRejected = this.isAborted = this.isStopped = false;
    this.isDestroyed = true;
    this.args = [];
    return this;
  }

  success(fn?: Callback): this {
    return this.register('success', fn, this.isResolved);
  }

  done(fn?: Callback): this {
    return this.success(fn);
  }

  error(fn?: Callback): this {
    return this.register('error', fn, this.isRejected);
  }

  fail(fn?: Callback): this {
    return this.error(fn);
  }

  aborted(fn?: Callback): this {
    return this.register('abort', fn, this.isAborted);
  }

  always(fn?: Callback): this {
    return this.register('always', fn, this.isResolved || this.isRejected || this.isAborted);
  }

  stopped(fn?: Callback): this {
    if (this.isStopped) fn?.apply(this, this.args as never[]);
    else if (!this.isDestroyed) this.callbacks.stopped.push(fn);
    return this;
  }

  progress(fn?: Callback): this {
    if (!this.isResolved && !this.isRejected) this.register('progress', fn, false);
    return this;
  }

  private register(kind: Kind, fn: Callback | undefined, isNow: boolean): this {
    if (this.isStopped || this.isDestroyed) return this;
    if (isNow) fn?.apply(this, this.args as never[]);
    else this.callbacks[kind].push(fn);
    return this;
  }

  private finish(kind: Kind, flag: 'isResolved' | 'isRejected' | 'isAborted', values: unknown[]): this {
    if (this.isDestroyed) return this;
    this.args = values;
    this[flag] = true;
    this.call(kind, values);
    this.callbacks = { ...noCallbacks(), always: this.callbacks.always };
    this.call('always', values);
    this.callbacks.always = [];
    return this;
  }

  private call(kind: Kind, values: unknown[]): void {
    let hasGap = false;
    for (const callback of this.callbacks[kind]) {
      if (typeof callback !== 'function') hasGap = true;
      else if (callback.apply(this, values) === false) break;
    }
    if (hasGap) logger.warn('suspend', 'some of callback is not defined? is it ok?');
  }
}
