import { sameUser } from '~/server/session/sameUser';
import { showFailure } from './showFailure';

/**
 * Runs an action of the user and returns whether it succeeded. Never rejects: a failure goes to `showFailure`, with
 * `message` if one is given. An action that returns false has reported its failure itself, so no second notice is
 * shown. A failure that comes after a logout is not shown to the next user. Do not pass on the result of a plain
 * removal: it is false when the server accepts the request with an empty answer.
 */
export async function tryAction(action: () => unknown, message?: string): Promise<boolean> {
  const isSameUser = sameUser();
  try {
    return (await action()) !== false;
  } catch (failure) {
    if (isSameUser()) showFailure(failure, message);
    return false;
  }
}
