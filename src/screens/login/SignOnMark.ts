import { sessionStore } from '~/kernel/storage/sessionStore';

const KEY = 'single-sign-on';

/**
 * Tells a return from single sign-on from a link that somebody has made up: only this tab, on its way to sign on, carries the
 * mark, and only for one return.
 */
export const SignOnMark = {
  leave: (store = sessionStore): void => void store(KEY, true),
  take(store = sessionStore): boolean {
    const isLeft = store(KEY) === true;
    store.remove(KEY);
    return isLeft;
  },
};
