import { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import { POLICY_SEPARATOR } from '~/vocabulary/POLICY_SEPARATOR';
import type { PlainItem } from '../core/entity/PlainItem';
import type { ParsedEvent } from './ParsedEvent';

/** The user may no longer read some of what lies below the path. */
export interface Revocation {
  path: string;
  /** The first words of the policies that are gone, such as "task". */
  subjects: readonly string[];
}

const isPermission = ({ context }: ParsedEvent) => context === ObjectType.PERMISSION;
const listOf = (value: unknown) => (Array.isArray(value) ? (value as string[]) : []);

/** Compares the stored permissions with what events make of them. `readStored` reads them by their ids. */
export async function findRevoked(
  events: readonly ParsedEvent[],
  readStored: (ids: readonly string[]) => Promise<readonly PlainItem[]>,
): Promise<Revocation[]> {
  const changes = new Map(events.filter(isPermission).map((event) => [(event.data as PlainItem).id, event]));
  if (!changes.size) return [];
  const stored = await readStored([...changes.keys()]);
  return stored.flatMap(({ id, path, policy }) => {
    const { eventType, data } = changes.get(id)!;
    const left = eventType === EventType.DELETE ? [] : listOf((data as PlainItem).policy ?? policy);
    const lost = listOf(policy).filter((name) => name.includes('read') && !left.includes(name));
    return path && lost.length
      ? { path: path as string, subjects: lost.map((name) => name.split(POLICY_SEPARATOR)[0]!) }
      : [];
  });
}
