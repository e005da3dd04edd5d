import { platform } from '../base/platform';
import type { Release } from '../base/Release';

let isSilent = false;

/** For a telephone number that is opened in the place of the page: the page stays, but Chromium would ask. */
export function withoutAsking<Result>(open: () => Result): Result {
  isSilent = true;
  try {
    return open();
  } finally {
    isSilent = false;
  }
}

/** A browser keeps unsent work in memory, so it goes with the page. The browser words the question itself. */
export function askBeforeLeaving(hasUnsent: () => boolean): Release {
  const ask = (event: BeforeUnloadEvent) => {
    if (platform.isNative || isSilent || !hasUnsent()) return;
    event.preventDefault();
    // Chromium before 119 asks only if this is set.
    event.returnValue = true;
  };
  window.addEventListener('beforeunload', ask);
  return () => window.removeEventListener('beforeunload', ask);
}
