import { CommonLogger } from '~/kernel/base/CommonLogger';
import { platform } from '~/kernel/base/platform';
import { Cookie } from '~/kernel/storage/Cookie';
import { localStore } from '~/kernel/storage/localStore';

/** Moves a user whom an earlier version kept in a cookie into browser storage. */
export const CurrentUserMigration = {
  migrateCurrentUser(key: string): void {
    if (platform.isNative) return;
    const user = CurrentUserMigration.getUserFromCookie(key);
    if (!user) return;
    localStore(key, user);
    CurrentUserMigration.removeUserFromCookie(key);
    CommonLogger.info('current user migrated successfully');
  },

  /** A cookie that is not JSON is returned as a string, and is ignored. */
  getUserFromCookie(key: string): object | null {
    const user = Cookie.get<object>(key, { json: true });
    return typeof user === 'object' ? user : null;
  },

  removeUserFromCookie(key: string): void {
    Cookie.remove(key);
  },
};
