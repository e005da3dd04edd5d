import { CurrentUser, type UserRecord } from '~/server/session/CurrentUser';
import { Notify } from '~/components/notices/Notify';
import { refreshCurrentUser } from './refreshCurrentUser';

/** The parameters of the address that single sign-on redirects back to: tokens, or an error code. */
export type SignOnResult = Partial<
  Record<'accessToken' | 'userId' | 'keycloakAccessToken' | 'keycloakRefreshToken' | 'errorCode', string>
>;

/** Logs in the user whom single sign-on has authenticated. */
export function acceptSignOn(
  { accessToken, userId, keycloakAccessToken, keycloakRefreshToken }: SignOnResult,
  setUser = (user: UserRecord) => CurrentUser.setUser(user),
  refresh = refreshCurrentUser,
): void {
  setUser({ accessToken, id: userId, keycloakAccessToken, keycloakRefreshToken, settings: {} });
  Notify.close();
  if (userId) void refresh(userId);
}
