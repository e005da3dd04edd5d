import { platform } from '~/kernel/base/platform';

/** A browser keeps unsent work in memory, so it goes with the page. The browser words the question itself. */
export function askBeforeLeaving(hasUnsent: () => boolean): void {
  window.addEventListener('beforeunload', (event) => {
    if (platform.isNative || !hasUnsent()) return;
    event.preventDefault();
    // Chromium before 119 asks only if this is set.
    event.returnValue = true;
  });
}
