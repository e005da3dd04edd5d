import { CommonLogger } from '~/kernel/base/CommonLogger';

/** Over a silent connection, a request takes a minute to fail. */
const LONGEST_LOGOUT_MS = 5000;

/**
 * Lets the server end the session, and goes on without its answer if that fails or takes long: the user must not stay
 * logged in here.
 */
export async function tellOfLogout(send: () => Promise<unknown>): Promise<void> {
  const isTooLate = new Promise((resolve) => setTimeout(resolve, LONGEST_LOGOUT_MS));
  try {
    await Promise.race([send(), isTooLate]);
  } catch (failure) {
    CommonLogger.error('the server does not know of the logout', failure);
  }
}
