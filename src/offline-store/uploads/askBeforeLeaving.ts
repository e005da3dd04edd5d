import { platform } from '~/kernel/base/platform';
import { hasUnsentUploads } from '~/kernel/ports/hasUnsentUploads';

/** A browser keeps the upload queue in memory, so the files that wait go with the page. The browser words the question itself. */
export function askBeforeLeaving(): void {
  window.addEventListener('beforeunload', (event) => {
    if (platform.isNative || !hasUnsentUploads()) return;
    event.preventDefault();
    // Chromium before 119 asks only if this is set.
    event.returnValue = true;
  });
}
