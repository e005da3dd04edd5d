import type { RequestFailure } from './failures/RequestFailure';

/** A running request. Awaiting it yields the response body. */
export class HttpRequest<T = unknown> implements PromiseLike<T> {
  constructor(
    private readonly promise: Promise<T>,
    /** Aborts the transfer; the request then rejects with `undefined`. */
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
