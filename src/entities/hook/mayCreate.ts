import { logFailure } from '~/server/rest/failures/logFailure';
import { CurrentUser } from '~/server/session/CurrentUser';
import { HOOK_TYPE } from '~/vocabulary/HOOK_TYPE';
import type { Hook } from './Hook';

/**
 * Whether the hook "canCreate" of a form, the first if there are several, lets the user create an instance. Without the
 * hook everybody may; a broken one lets nobody, but must not hide what was filled in before.
 */
export function mayCreate(hooks: readonly Pick<Hook, 'hook' | 'hookType'>[]): boolean {
  const hook = hooks.find(({ hookType }) => hookType === HOOK_TYPE.CAN_CREATE);
  try {
    return !hook || Boolean(hook.hook()({ user: CurrentUser.getCurrentUserWithParsedToken() }));
  } catch (failure) {
    logFailure('the hook "canCreate" has failed', failure);
    return false;
  }
}
