import { tryAction } from '~/server/rest/failures/tryAction';
import { CurrentUser } from '~/server/session/CurrentUser';
import { onlyMembers } from '~/data/core/specification/onlyMembers';
import type { UserSettings } from '~/entities/user/UserSettings';
import { saveMyUser } from './saveMyUser';

/**
 * Changes some settings of the logged-in user and leaves the others. Shows a failure itself, and then returns false.
 */
export const saveMySettings = (changed: Partial<UserSettings>): Promise<boolean> =>
  tryAction(async () => {
    const id = CurrentUser.getUserId();
    await saveMyUser({ settings: onlyMembers(changed) });
    // Another user may have logged in meanwhile.
    if (CurrentUser.itsMe(id)) CurrentUser.updateUserFields({ settings: changed });
  });
