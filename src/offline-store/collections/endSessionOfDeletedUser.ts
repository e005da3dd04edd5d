import { Broadcast } from '~/kernel/base/Broadcast';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import { endServerSession } from '~/kernel/ports/endServerSession';
import { endSession } from '~/kernel/ports/endSession';
import { logOut } from '~/kernel/ports/logOut';
import { notify } from '~/kernel/ports/notify';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

const real = {
  bus: Broadcast,
  isLoggedIn: () => CurrentUser.isLoggedIn(),
  itsMe: (id: string | undefined) => CurrentUser.itsMe(id),
  read: (id: string): Promise<{ archivedDate?: unknown } | null | undefined> =>
    DomainContextProvider.queryByType(ObjectType.USER).getById(id),
};

/** Logs out a user who learns that he has been deleted. */
export function endSessionOfDeletedUser(parts: Partial<typeof real> = {}): void {
  const { bus, isLoggedIn, itsMe, read } = { ...real, ...parts };
  /** Over a slow network the next user may log in before an answer comes. He must not be logged out. */
  const isReplaced = (id: string) => isLoggedIn() && !itsMe(id);

  /**
   * A user whose deletion is announced late can have been restored since. The server leaves out those who are still
   * deleted.
   */
  async function check(id: string, isDeleted = false): Promise<void> {
    try {
      const user = await read(id);
      if (!isReplaced(id) && (user ? user.archivedDate : isDeleted)) await end(id);
    } catch (failure) {
      CommonLogger.error('the user could not be read', failure);
      if (!isDeleted || isReplaced(id) || RequestUtils.isLostConnectionError(failure)) return;
      // The server refuses the token of a deleted user, which may have ended the session already. If he has been
      // restored, his unsent work awaits his next login.
      if (itsMe(id)) endSession();
      notify('info', 'logout.userWasDeleted');
    }
  }

  async function end(id: string): Promise<void> {
    try {
      await endServerSession();
    } catch (failure) {
      CommonLogger.error('the server has not ended the session of a deleted user', failure);
      if (RequestUtils.isLostConnectionError(failure)) return notify('error', 'logout.error');
      // The server has ended it already. That alone would leave unsent changes on the phone.
    }
    if (isReplaced(id)) return;
    logOut();
    notify('info', 'logout.userWasDeleted');
  }

  bus.on(UserEntriesEvents.onUserUpdated, (user) => {
    if (user.id && itsMe(user.id)) void check(user.id);
  });
  bus.on(UserEntriesEvents.onUserDeleted, (ids) => {
    const myId = Object.keys(ids).find(itsMe);
    if (myId) void check(myId, true);
  });
}
