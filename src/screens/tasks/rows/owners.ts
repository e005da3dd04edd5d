import { autorun } from 'mobx';
import type { Release } from '~/kernel/base/Release';
import { onEvents } from '~/kernel/base/onEvents';
import { logFailure } from '~/server/rest/failures/logFailure';
import { UserCollection } from '~/entities/user/UserCollection';
import { UserMapper, type UserSelectionItem } from '~/entities/user/UserMapper';
import { UserUtils } from '~/entities/user/UserUtils';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { words } from './words';

interface OwnedRow {
  readonly owner: UserSelectionItem;
}

/** The author of a row. Somebody whom the app does not know, or not yet, gets a general name. */
export function toOwner(id = ''): UserSelectionItem {
  const user = UserCollection.getUserById(id);
  if (user) return UserMapper.toSingleSelectionViewDto(user);
  const name = words.text('user.unknown');
  return { id, name, isSelected: false, avatar: '', organization: '', isArchived: false };
}

/**
 * Makes the known users of a list complete: a task may be opened before all users are loaded. Returns whether one was
 * found. A failure is only logged, as `toOwner` gives a name without it.
 */
export async function readOwners(ids: Iterable<string | undefined>): Promise<boolean> {
  const missing = [...new Set(ids)].filter((id): id is string => Boolean(id) && !UserCollection.getUserById(id));
  if (!missing.length) return false;
  try {
    return (await UserUtils.getUsersByIds(missing, { includeArchived: true })).length > 0;
  } catch (failure) {
    logFailure('the authors of a list could not be read', failure);
    return false;
  }
}

/** Keeps the authors of rows up to date: when a user changes, and when one was not known yet. */
export function followOwners<Row extends OwnedRow>(
  getRows: () => readonly Row[],
  setRows: (rows: Row[]) => void,
): Release {
  const asked = new Set<string>();
  const update = () => setRows(getRows().map((row) => ({ ...row, owner: toOwner(row.owner.id) })));
  const releases = [
    onEvents([UserEntriesEvents.onUserAfterDeleted, UserEntriesEvents.onUserUpdated], update),
    autorun(() => {
      const ids = getRows().flatMap(({ owner }) => (asked.has(owner.id) ? [] : owner.id));
      for (const id of ids) asked.add(id);
      void readOwners(ids).then((hasFound) => hasFound && update());
    }),
  ];
  return () => {
    for (const release of releases) release();
  };
}
