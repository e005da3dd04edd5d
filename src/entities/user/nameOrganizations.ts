import { findRepeated } from '~/kernel/values/findRepeated';
import { getShownName } from './getShownName';
import type { User } from './User';
import { UserCollection } from './UserCollection';

type Member = Pick<User, 'name' | 'email' | 'organization'>;

const labelOf = (user: Member) => `${getShownName(user)}\n${user.organization}`;

/**
 * Returns what tells the organisation of a user, for the line below his name. It begins with the e-mail address where
 * that name is there twice: of two people, or of one with two accounts.
 */
export function nameOrganizations(): (user: Member) => string {
  const repeated = findRepeated(UserCollection.getUnarchivedUsers().map(labelOf));
  return (user) => [repeated.has(labelOf(user)) && user.email, user.organization].filter(Boolean).join(', ');
}
