/** A cancelled request rejects with `undefined`. So does one whose user has logged out meanwhile. */
export const isCancelled = (failure: unknown): failure is undefined => failure === undefined;
