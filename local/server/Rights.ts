import type { Action, EntityType } from './entityTypes.ts';
import { entityPath } from './entityPath.ts';
import type { Item } from './Item.ts';
import { isWithin, type ItemStore } from './ItemStore.ts';

/** What one user may do. Made anew for each request, so that a changed permission counts at once. */
export class Rights {
  private readonly permissions: Item[];
  private readonly policiesByPath = new Map<string, Set<unknown>>();

  constructor(
    private readonly items: ItemStore,
    readonly userId: string,
  ) {
    this.permissions = items.ofType('permission').filter((item) => item.userId === userId && !item.archivedDate);
  }

  can(action: Action, { policies }: EntityType, item: Item): boolean {
    const policy = policies?.[action];
    return !policy || this.has(policy, item);
  }

  has(policy: string, item: Item): boolean {
    const granted = this.policiesOn(entityPath(item));
    return (
      granted.has(policy) ||
      (granted.has(`${policy}Own`) && this.isOwn(item)) ||
      (granted.has(`${policy}Assign`) && Array.isArray(item.assignUsers) && item.assignUsers.includes(this.userId))
    );
  }

  private policiesOn(path: string): Set<unknown> {
    let policies = this.policiesByPath.get(path);
    if (!policies) {
      const granted = this.permissions.filter((permission) => isWithin(path, String(permission.path)));
      this.policiesByPath.set(path, (policies = new Set(granted.flatMap(({ policy }) => policy))));
    }
    return policies;
  }

  private isOwn(item: Item): boolean {
    return [item, ...this.items.ancestors(item.ancestry)].some(({ owner }) => owner === this.userId);
  }
}
