import { AppConfig } from '~/kernel/config/AppConfig';

export interface WebCounterOptions {
  id: string | number;
  clickmap: boolean;
  trackLinks: boolean;
  accurateTrackBounce: boolean;
  sessionRecording: boolean;
}

/** The script of a web analytics service. The app brings none: the host of a deployment may add one in `/env.js`. */
export interface WebCounterLibrary {
  /** Calls back when the library can create counters. */
  onReady(start: () => void): void;
  create(options: WebCounterOptions): unknown;
}

declare global {
  var webCounterLibrary: WebCounterLibrary | undefined;
  var webCounter: unknown;
}

/** Does nothing without a library, or unless the configuration's `metrics` is enabled and has a counter id. */
export function startWebCounter(
  { enable, yaId: id } = AppConfig.metrics,
  library = globalThis.webCounterLibrary,
): void {
  if (!enable || !id) return;
  library?.onReady(() => {
    try {
      const options = { id, clickmap: true, trackLinks: true, accurateTrackBounce: true, sessionRecording: true };
      globalThis.webCounter = library.create(options);
    } catch {
      // The app works just as well without a counter.
    }
  });
}
