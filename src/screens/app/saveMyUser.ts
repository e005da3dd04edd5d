import { CurrentUser } from '~/server/session/CurrentUser';
import type { Changes } from '~/data/core/CRUDRepository';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { User } from '~/entities/user/User';
import { ObjectType } from '~/vocabulary/ObjectType';

/** Changes the record of the user who is logged in. A failure reaches the caller, who shows it. */
export async function saveMyUser(changes: Changes<User>): Promise<void> {
  await awaitStartContexts();
  const { id, lang, settings } = CurrentUser.getCurrentUser() ?? {};
  const former = { lang, settings } as Changes<User>;
  await DomainContextProvider.controllerByType(ObjectType.USER).updateUser({ ...changes, id }, former);
}
