import { ClientException } from '../base/ClientException';

/** A promise whose result nobody wants once it is cancelled: it then rejects at once. */
export function makeCancelable<T>(work: Promise<T>): { promise: Promise<T>; cancel: () => void } {
  let cancel!: () => void;
  const canceled = new Promise<never>((_, reject) => {
    cancel = () => reject(new ClientException('canceled'));
  });
  return { promise: Promise.race([work, canceled]), cancel };
}
