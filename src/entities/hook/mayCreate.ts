import { logFailure } from '~/server/rest/failures/logFailure';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { Hook } from './Hook';

/**
 * Whether the hook "canCreate" of a form lets the user create an instance. Without the hook everybody may; a broken one lets nobody,
 * but must not hide what was filled in before.
 */
export function mayCreate(hook: Pick<Hook, 'hook'> | undefined): boolean {
  try {
    return !hook || Boolean(hook.hook()({ user: CurrentUser.getCurrentUserWithParsedToken() }));
  } catch (failure) {
    logFailure('the hook "canCreate" has failed', failure);
    return false;
  }
}
