import type { Suspend } from '~/kernel/base/Suspend';
import { AppConfig } from '~/kernel/config/AppConfig';
import { AuthorizedHttp } from '~/server/older/AuthorizedHttp';

/** Searches the server's users by name or e-mail address. Without a text, it returns those whom it suggests. */
export function findUsers(text = ''): Suspend {
  const query = text && `?text=${encodeURIComponent(text)}`;
  return AuthorizedHttp.get(`${AppConfig.server.serviceUrl}/user/find${query}`);
}
