import type { User } from './User';

/** Another program may have made the account without a name. */
export const getShownName = (user: Pick<User, 'name' | 'email'> | null | undefined): string =>
  user?.name || user?.email || '';
