import { EventType } from '~/vocabulary/EventType';
import { entityPath } from './state/entityPath.ts';
import { entityTypes, type Action, type EntityType } from './entityTypes.ts';
import type { StoredEvent } from './state/EventFeed.ts';
import type { Item } from './state/Item.ts';
import { isWithin, type ItemStore } from './state/ItemStore.ts';

/** The item at the place where its policies are checked. */
const placed = ({ isGlobal }: EntityType, item: Item): Item => (isGlobal ? { ...item, ancestry: '/' } : item);

/** What one user may do. Made anew for each request, so that a changed permission counts at once. */
export class Rights {
  private readonly grants: { path: string; policies: Set<unknown> }[];

  constructor(
    private readonly items: ItemStore,
    readonly userId: string,
  ) {
    this.grants = items
      .ofType('permission')
      .filter((permission) => permission.userId === userId)
      .map(({ path, policy }) => ({ path: String(path), policies: new Set([policy].flat()) }));
  }

  can(action: Action, type: EntityType, item: Item): boolean {
    const { policies, personal } = type;
    if (personal && item[personal] !== this.userId) return false;
    const policy = policies?.[action];
    return !policy || this.has(policy, placed(type, item));
  }

  canChange(type: EntityType, before: Item, after: Item): boolean {
    const { policies, changePolicies } = type;
    const needed = changePolicies?.(before, after, this.userId) ?? [policies?.update].flatMap((policy) => policy ?? []);
    return needed.every((policy) => this.has(policy, placed(type, before)));
  }

  has(policy: string, item: Item): boolean {
    const at = entityPath(item);
    const isGranted = (name: string) =>
      this.grants.some(({ path, policies }) => policies.has(name) && isWithin(at, path));
    return (
      isGranted(policy) ||
      (isGranted(`${policy}Own`) && this.isOwn(item)) ||
      (isGranted(`${policy}Assign`) && Array.isArray(item.assignUsers) && item.assignUsers[0] === this.userId)
    );
  }

  /** True if the user may read the event's item, even an erased one. For a move, the old place counts too. */
  mayReceive({ audience, eventType, objectId: id, objectType: type, ancestry, changes }: StoredEvent): boolean {
    if (audience) return audience.includes(this.userId);
    const entityType = entityTypes.get(type);
    // Events of personal types have an audience, except ASSIGNMENT events, which go to everybody.
    if (!entityType || entityType.personal) return true;
    const item = this.items.get(type, id) ?? { id, type, ancestry };
    const from = eventType === EventType.MOVE ? changes?.find(({ field }) => field === 'from')?.value : undefined;
    return [item.ancestry, from ?? item.ancestry].some((at) => this.can('read', entityType, { ...item, ancestry: at }));
  }

  private isOwn(item: Item): boolean {
    return [item, ...this.items.ancestors(item.ancestry)].some(({ owner }) => owner === this.userId);
  }
}
