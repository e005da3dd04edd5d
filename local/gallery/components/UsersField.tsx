/*
 * Wraps UserSelectField so that it can be used without a parent holding its value. The state is a
 * list of ids; at each render these are looked up among the given users and mapped to the form
 * that the field takes.
 */
import { type ComponentProps, useState } from 'react';
import { UserSelectField } from '~/components/selection/UserSelectField';
import type { User } from '~/entities/user/User';
import { UserMapper } from '~/entities/user/UserMapper';

interface Props extends Omit<ComponentProps<typeof UserSelectField>, 'onChange' | 'selectedUsers'> {
  users: readonly User[];
  label: string;
  firstIds?: string[];
}

/** A field of users that keeps its own value. */
export function UsersField({ label, firstIds = [], listWithAddButtonProps, ...field }: Props) {
  // firstIds counts at mount only; changing the prop later does not alter the choice.
  const [ids, setIds] = useState(firstIds);
  // Keeps the order of the ids and drops those with no user: "a" and "x" with only "a" known give
  // one user, as the empty array vanishes in flatMap.
  const chosen = ids.flatMap((id) => field.users.find((user) => user.id === id) ?? []);
  return (
    <UserSelectField
      {...field}
      selectedUsers={UserMapper.toSelectionViewDto(chosen)}
      onChange={(change) => setIds(change)}
      listWithAddButtonProps={{ label, ...listWithAddButtonProps }}
    />
  );
}
