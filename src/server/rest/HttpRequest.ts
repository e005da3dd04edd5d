import type { RequestFailure } from './RequestFailure';

/** A request under way. Awaiting it gives the answer's body. */
export class HttpRequest<T = unknown> implements PromiseLike<T> {
  constructor(
    private readonly promise: Promise<T>,
    /** Aborts the transfer; the request then fails with nothing. */
    readonly cancel: () => void,
  ) {}

  then<A = T, B = never>(
    onDone?: ((body: T) => A | PromiseLike<A>) | null,
    onFail?: ((failure: RequestFailure | undefined) => B | PromiseLike<B>) | null,
  ): Promise<A | B> {
    return this.promise.then(onDone, onFail);
  }

  asPromise(): Promise<T> {
    return this.promise;
  }
}
