import { ClientException } from '../base/ClientException';

/** Wraps a promise so that `cancel` rejects it at once. The work itself is not stopped. */
export function makeCancelable<T>(work: Promise<T>): { promise: Promise<T>; cancel: () => void } {
  let cancel!: () => void;
  const canceled = new Promise<never>((_, reject) => {
    cancel = () => reject(new ClientException('canceled'));
  });
  return { promise: Promise.race([work, canceled]), cancel };
}
