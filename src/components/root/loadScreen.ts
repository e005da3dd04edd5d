import { makeLogger } from '~/kernel/base/makeLogger';
import type { Release } from '~/kernel/base/Release';
import { notify } from '~/kernel/ports/notify';

const RETRY_AFTER_MS = 3000;

const logger = makeLogger('screen');

/**
 * Downloads the code of a newer screen and passes it to `draw`. A failure is logged and shown once; then `onFailure` is
 * called or, without one, the download is repeated until it succeeds. Releasing cancels a drawing that has not begun, and
 * otherwise calls what `draw` has returned.
 */
export function loadScreen<Code>(
  load: () => Promise<Code>,
  draw: (code: Code) => Release | void,
  onFailure?: () => void,
): Release {
  let isReleased = false;
  let undo: Release | void;

  async function attempt(isFirst: boolean): Promise<void> {
    try {
      const code = await load();
      if (!isReleased) undo = draw(code);
    } catch (failure) {
      logger.error('a screen could not be loaded', failure);
      if (isReleased) return;
      if (isFirst) notify('error', 'system.checkServConn');
      if (onFailure) return onFailure();
      const retry = setTimeout(() => void attempt(false), RETRY_AFTER_MS);
      undo = () => clearTimeout(retry);
    }
  }

  void attempt(true);
  return () => {
    if (isReleased) return;
    isReleased = true;
    undo?.();
  };
}
