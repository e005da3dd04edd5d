import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { Acl } from '~/access/Acl';
import { rightOf } from '~/access/rightOf';
import { checkMoveError } from '~/entities/project/checkMoveError';
import { isObjectType, ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import type { ItemKind, TreeItem } from './TreeItem';

type Items = readonly TreeItem[];
type MaybeItem = TreeItem | null | undefined;

/** Copying a work also copies the items of these types inside it. */
const COPIED_TYPES = [ObjectType.PROJECT, ObjectType.FOLDER, ObjectType.PLAN];

const { isArchived } = EntityUtils;
const mayRestore = (item: TreeItem) => Acl.hasAccessWithOwnCheck(rightOf(item.type, 'restore'), item);
const ownership = (item: TreeItem, isOwnParent?: boolean) => ({
  isOwn: isOwnParent || EntityUtils.isCreatedByMe(item),
});

/** Tests the items one at a time and stops at the first match, because each test may send a request. */
async function someSequentially(items: Items, test: (item: TreeItem) => Promise<boolean>): Promise<boolean> {
  for (const item of items) if (await test(item)) return true;
  return false;
}

/** Permission rules for items. A function named after an error returns the key of the refusal, or '' if allowed. */
export const ItemRules = {
  isRoot: (item: MaybeItem): boolean => item?.parentType === ObjectType.ORGANIZATION,
  isReadOnly: (item: MaybeItem): boolean => Boolean(item?.odataId),
  _isItemArchived: (item: MaybeItem): boolean => isArchived(item),

  async isItemParentArchived(this: void, item: MaybeItem): Promise<boolean> {
    if (!item?.parentId || !isObjectType(item.parentType)) return false;
    const [parent] = await EntityUtils.getItemsByType([item.parentId], item.parentType);
    return isArchived(parent as MaybeItem);
  },

  asyncCanRestoreSome: async (items: Items): Promise<boolean> =>
    !items.length || someSequentially(items.filter(isArchived), mayRestore),

  async asyncRestoreError(items: Items, kind: ItemKind): Promise<string> {
    if (!items.length) return `restore.${kind}.emptySelection`;
    if (await someSequentially(items, ItemRules.isItemParentArchived)) return `restore.${kind}.archivedParent`;
    if (await someSequentially(items, async (item) => !(await mayRestore(item)))) return `restore.${kind}.someNoAccess`;
    return items.every(isArchived) ? '' : `restore.${kind}.someNotArchived`;
  },

  canRestoreItem: (item: TreeItem, isOwn?: boolean): boolean =>
    isArchived(item) && Acl.hasAccessByEntity(rightOf(item.type, 'restore'), item, { isOwn }),

  canRestoreOneLevelItems: (items: Items, isOwnParent?: boolean, isArchivedParent?: boolean): boolean =>
    !isArchivedParent &&
    items.every((item) => Acl.hasAccessByEntity(rightOf(item.type, 'restore'), item, ownership(item, isOwnParent))),

  canEraseItem: (item: TreeItem): boolean => isArchived(item) && Acl.hasAccessByEntity(PolicyType.trash_erase, item),
  canEraseSome: (items: Items): boolean => !items.length || items.some(ItemRules.canEraseItem),
  canEraseItems: (items: Items, kind: ItemKind): boolean => !ItemRules.checkEraseError(items, kind),

  checkEraseError(items: Items, kind: ItemKind): string {
    if (!items.length) return `erase.${kind}.emptySelection`;
    if (!Acl.hasAccessByPersonalPermission(PolicyType.trash_erase)) return `erase.${kind}.someNoAccess`;
    return items.every(isArchived) ? '' : `erase.${kind}.someNotArchived`;
  },

  canArchiveAllItems: (items: Items, isOwnParent?: boolean): boolean =>
    items.every(
      (item) =>
        !ItemRules.isReadOnly(item) &&
        Acl.hasAccessByEntity(PolicyType.project_delete, item, ownership(item, isOwnParent)),
    ),

  checkMoveError,
  canMoveItems: (items: Items, kind: ItemKind): boolean => !checkMoveError(items, kind),

  checkDuplicateError(items: Items): string {
    if (!items.length) return 'confirmDuplicate.error.emptyList';
    // In the current project.
    const isAllowed = (type: ObjectType) =>
      Acl.hasAccessByEntity(rightOf(type, 'create')) &&
      Acl.hasAccessByEntity(rightOf(type, 'update'), undefined, { isOwn: true });
    return COPIED_TYPES.every(isAllowed) ? '' : 'confirmDuplicate.error.noAccess';
  },

  canDuplicateWorks: (items: Items): boolean => !ItemRules.checkDuplicateError(items),
};
