import { Broadcast } from '~/kernel/base/Broadcast';
import { makeLogger } from '~/kernel/base/makeLogger';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { CurrentUser } from '~/server/session/CurrentUser';
import { SignOnEvents } from '~/vocabulary/events/SignOnEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

const logger = makeLogger('refresh-current-user');

/** Loads the user's fields that single sign-on does not send: the name, the language, the settings. */
export async function refreshCurrentUser(id: string): Promise<void> {
  try {
    await awaitStartContexts();
    const user = await DomainContextProvider.queryByType(ObjectType.USER).getById(id);
    if (!user || !CurrentUser.itsMe(id)) return;
    CurrentUser.updateUserFields(EntityMapper.toPlainObject(user));
    Broadcast.trig(SignOnEvents.onUserRead);
  } catch (failure) {
    logger.error('the user could not be read', failure);
  }
}
