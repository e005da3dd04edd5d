import { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { PlainItem } from '../core/entity/PlainItem';
import { PermissionUtils } from '../core/PermissionUtils';
import type { ParsedEvent } from './ParsedEvent';

/**
 * What the user may read below the path has changed. Both lists hold the first words of policies, such as "task", and
 * the parts of plans.
 */
export interface RightsChange {
  path: string;
  lost: readonly string[];
  gained: readonly string[];
}

const isPermission = ({ context }: ParsedEvent) => context === ObjectType.PERMISSION;
const listOf = (value: unknown) => (Array.isArray(value) ? (value as string[]) : []);

/** The types that `policies` let the user read, as far as they differ from `others`. */
const findReadable = (policies: readonly string[], others: readonly string[]) =>
  PermissionUtils.collectReadPermissionTypes(policies.filter((policy) => !others.includes(policy)));

/** Compares the stored permissions with what events make of them. `readStored` reads them by their ids. */
export async function findRightsChanges(
  events: readonly ParsedEvent[],
  readStored: (ids: readonly string[]) => Promise<readonly PlainItem[]>,
): Promise<RightsChange[]> {
  const changes = new Map(events.filter(isPermission).map((event) => [(event.data as PlainItem).id, event]));
  if (!changes.size) return [];
  const stored = await readStored([...changes.keys()]);
  return stored.flatMap(({ id, path, policy }) => {
    const { eventType, data } = changes.get(id)!;
    const former = listOf(policy);
    const left = eventType === EventType.DELETE ? [] : listOf((data as PlainItem).policy ?? policy);
    return path ? { path: path as string, lost: findReadable(former, left), gained: findReadable(left, former) } : [];
  });
}
