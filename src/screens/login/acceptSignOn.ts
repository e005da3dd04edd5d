import { CurrentUser, type UserRecord } from '~/server/session/CurrentUser';
import { refreshCurrentUser } from './refreshCurrentUser';

/** What the address tells that single sign-on leads back to: tokens, or an error. */
export type SignOnResult = Partial<
  Record<'accessToken' | 'userId' | 'keycloakAccessToken' | 'keycloakRefreshToken' | 'errorCode', string>
>;

/** Logs the user in whom single sign-on has let in. */
export function acceptSignOn(
  { accessToken, userId, keycloakAccessToken, keycloakRefreshToken }: SignOnResult,
  setUser = (user: UserRecord) => CurrentUser.setUser(user),
  refresh = refreshCurrentUser,
): void {
  setUser({ accessToken, id: userId, keycloakAccessToken, keycloakRefreshToken, settings: {} });
  if (userId) void refresh(userId);
}
