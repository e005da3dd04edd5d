/**
 * Keeps the stored id of the last command from running ahead of the stored lists. A browser stores neither, so there is
 * nothing to hold back.
 */
export const StoreDetector = {
  /** Delays saving the id until `updateLastWaitedCmd` is called with the same key. */
  waitCmdUpdate(_key: string): void {},
  updateLastWaitedCmd(_key: string): void {},
};
