import { sessionStore } from '~/kernel/storage/sessionStore';

const KEY = 'single-sign-on';

/**
 * Distinguishes a real return from single sign-on from a forged link. `leave` sets a mark in this tab's session storage
 * before the redirect, and `take` consumes it, so it is valid for one return.
 */
export const SignOnMark = {
  leave: (store = sessionStore): void => void store(KEY, true),
  take(store = sessionStore): boolean {
    const isLeft = store(KEY) === true;
    store.remove(KEY);
    return isLeft;
  },
};
