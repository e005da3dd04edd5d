/**
 * Keeps the stored id of the last command from running ahead of the stored lists. A browser stores neither, so there is
 * nothing to hold back.
 */
export const StoreDetector = {
  /** Holds the id back until the same key lets go. */
  waitCmdUpdate(_key: string): void {},
  updateLastWaitedCmd(_key: string): void {},
};
