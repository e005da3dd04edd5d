import { createTrackmanRule } from './createTrackmanRule';

/** Failed operations of the local database. */
export const ErrorsRule = createTrackmanRule('errors', {
  logError(text: string): void {
    this.event('error', text);
  },
});
