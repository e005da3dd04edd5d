import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from '../storage/StoreItem';
import { AbstractCollection } from './AbstractCollection';

export interface OfflinePermission extends StoreItem {
  /** The right holds for this place and all below it. */
  path?: string;
  /** The names of what it allows. */
  policy?: readonly string[];
}

type Policy = ReadonlySet<string>;

export class OfflinePermissionCollectionClass extends AbstractCollection<OfflinePermission> {
  constructor() {
    super({
      name: 'permissions',
      kind: ObjectType.PERMISSION,
      load: 'permissions',
      priority: 0,
      itemSerializer: ({ id, path, policy }) => ({ id, path, policy }),
    });
  }

  /** Leaves out records without an id or a path: they allow nothing. */
  override setNewList(records: readonly OfflinePermission[]): void {
    super.setNewList(records.filter(({ id, path }) => id && path));
  }

  /** Creates the record from `data` if there is none. */
  addActions(id: string, data: Omit<OfflinePermission, 'id' | 'policy'>, actions: readonly string[]): void {
    this.pushNewItem({ ...data, id, policy: [...new Set([...this.getEntityPolicy(id), ...actions])] });
  }

  removeActions(id: string, actions: readonly string[]): void {
    this.updateItem({ id, policy: [...this.getEntityPolicy(id)].filter((action) => !actions.includes(action)) });
  }

  clearActions(id: string): void {
    this.updateItem({ id, policy: [] });
  }

  have(id: string, action: string): boolean {
    return this.getEntityPolicy(id).has(action);
  }

  getEntityPolicy(id: string): Policy {
    return new Set(this.getItemById(id)?.policy);
  }

  /** What each record that holds for the path allows. */
  getPermissionsByPath(path: string): Policy[] {
    const holding = Array.from(this.items).filter((item) => item.path && PathUtils.isContainPath(path, item.path));
    return holding.map(({ id }) => this.getEntityPolicy(id));
  }
}

/** The rights as the older store keeps them. Access checks have a collection of their own. */
export const OfflinePermissionCollection = new OfflinePermissionCollectionClass();
