import { CurrentUser } from '~/server/session/CurrentUser';
import type { Update } from '~/data/core/CRUDRepository';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { User } from '~/entities/user/User';
import { ObjectType } from '~/vocabulary/ObjectType';

/** Updates the record of the logged-in user. A failure reaches the caller, who shows it. */
export async function saveMyUser(changes: Update<User>): Promise<void> {
  await awaitStartContexts();
  const id = CurrentUser.getCurrentUser()?.id;
  await DomainContextProvider.controllerByType(ObjectType.USER).updateUser({ ...changes, id });
}
