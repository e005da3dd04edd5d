import { getShownName } from '~/entities/user/getShownName';
import type { User } from '~/entities/user/User';
import { UserCollection } from '~/entities/user/UserCollection';

/** The users that the fields of a task offer, by name. */
export async function listUsers(): Promise<User[]> {
  await UserCollection.whenLoaded();
  const named = UserCollection.getUnarchivedUsers().map((user) => ({ user, name: getShownName(user).toLowerCase() }));
  const { compare } = new Intl.Collator();
  return named.sort((a, b) => compare(a.name, b.name)).map(({ user }) => user);
}
