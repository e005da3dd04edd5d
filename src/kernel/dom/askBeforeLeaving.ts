import { platform } from '../base/platform';
import type { Release } from '../base/Release';

/** A browser keeps unsent work in memory, so it goes with the page. The browser words the question itself. */
export function askBeforeLeaving(hasUnsent: () => boolean): Release {
  const ask = (event: BeforeUnloadEvent) => {
    if (platform.isNative || !hasUnsent()) return;
    event.preventDefault();
    // Chromium before 119 asks only if this is set.
    event.returnValue = true;
  };
  window.addEventListener('beforeunload', ask);
  return () => window.removeEventListener('beforeunload', ask);
}
