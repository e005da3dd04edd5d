import { makeLogger } from '~/kernel/base/makeLogger';
import type { Release } from '~/kernel/base/Release';
import { NewVersion } from '~/kernel/start/NewVersion';

const RETRY_AFTER_MS = 3000;

const logger = makeLogger('screen');

/**
 * Downloads the code of a newer screen and passes it to `draw`. A failed download is shown once; then `onFailure` is
 * called or, without one, the download is repeated until it succeeds. If `draw` throws, `onFailure` is called.
 * Releasing cancels a drawing that has not begun, and otherwise calls what `draw` returned.
 */
export function loadScreen<Code>(
  load: () => Promise<Code>,
  draw: (code: Code) => Release | void,
  onFailure?: () => void,
): Release {
  let isReleased = false;
  let undo: Release | void;

  function onLoaded(code: Code): void {
    try {
      if (!isReleased) undo = draw(code);
    } catch (failure) {
      logger.error('a screen could not be drawn', failure);
      onFailure?.();
    }
  }

  function attempt(isFirst: boolean): void {
    load().then(onLoaded, (failure: unknown) => {
      if (isFirst) logger.error('a screen could not be loaded', failure);
      if (isReleased) return;
      if (isFirst) void NewVersion.tellMissing();
      if (onFailure) return onFailure();
      const retry = setTimeout(() => attempt(false), RETRY_AFTER_MS);
      undo = () => clearTimeout(retry);
    });
  }

  attempt(true);
  return () => {
    if (isReleased) return;
    isReleased = true;
    undo?.();
    // Whoever keeps this function would otherwise keep the ended screen and its data.
    undo = undefined;
  };
}
