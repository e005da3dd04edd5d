import { debounce } from '../values/debounce';

const QUIET_MS = 20_000;
const SIGNS = ['pointerdown', 'wheel', 'keydown'];

/** For heavy work that can wait: resolves when the user has left the app alone for a while. */
export const awaitIdle = (): Promise<void> =>
  new Promise((resolve) => {
    const wait = debounce(() => {
      for (const sign of SIGNS) removeEventListener(sign, wait, true);
      resolve();
    }, QUIET_MS);
    for (const sign of SIGNS) addEventListener(sign, wait, { capture: true, passive: true });
    wait();
  });
