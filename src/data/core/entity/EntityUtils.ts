import { CommonLogger } from '~/kernel/base/CommonLogger';
import { getKnownAncestors } from '~/kernel/ports/getKnownAncestors';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { ObjectType } from '~/vocabulary/ObjectType';
import { DomainContextProvider } from '../DomainContextProvider';

interface Owned extends Partial<EntityRef> {
  owner?: string;
}
type Maybe<T> = T | null | undefined;

const { PROJECT, ORGANIZATION, FOLDER, PLAN, TASK } = ObjectType;
const OF_FILES = [FOLDER, PLAN, TASK, PROJECT, ORGANIZATION];

/** By type of item, the ancestor types whose owners also count as its owners, in the order in which they are read. */
const OWNING_PARENTS: Readonly<Record<string, readonly ObjectType[]>> = {
  [PLAN]: [FOLDER, PROJECT, ORGANIZATION],
  [TASK]: [FOLDER, PLAN, PROJECT, ORGANIZATION],
  [ObjectType.ATTACHMENT]: OF_FILES,
  [ObjectType.COMMENT]: OF_FILES,
};

/** Decides whether an item is the user's own, for rights that apply to own items only. */
export const EntityUtils = {
  getIncludesParents: (type: string): readonly ObjectType[] => OWNING_PARENTS[type] ?? [PROJECT, ORGANIZATION],

  isCreatedByMe: ({ owner }: Owned): boolean => CurrentUser.itsMe(owner),

  /** Uses only what is in memory, for synchronous checks. */
  isOwnEntity: (entity: Maybe<Owned>): boolean =>
    Boolean(entity) && (EntityUtils.isCreatedByMe(entity!) || EntityUtils.someAncestorIsCreatedByMe(entity!)),

  someAncestorIsCreatedByMe: ({ id, type }: Owned): boolean =>
    Boolean(id && type) && getKnownAncestors(id!, type!).some(EntityUtils.isCreatedByMe),

  isAssignEntity: (entity: Maybe<{ assignUsers?: readonly string[] | null }>): boolean =>
    Boolean(entity) && CurrentUser.itsMe(entity!.assignUsers?.[0] ?? ''),

  isOwnWithParents: (entity: Maybe<Owned>, parents: readonly Owned[]): boolean =>
    Boolean(entity) && [entity!, ...parents].some(EntityUtils.isCreatedByMe),

  async isOwn(entity: Maybe<Owned>): Promise<boolean> {
    return Boolean(entity) && (EntityUtils.isCreatedByMe(entity!) || EntityUtils.isOwnAncestor(entity));
  },

  async isOwnAncestor(entity: Maybe<Owned>): Promise<boolean> {
    return Boolean(entity) && EntityUtils.isOwnByPath(entity!.ancestry, entity!.type ?? '');
  },

  async isOwnByPath(path: Maybe<string>, type: string): Promise<boolean> {
    const ids = PathUtils.parsePathByTypes(path);
    const types = EntityUtils.getIncludesParents(type);
    const parents = await Promise.all(types.map((each) => EntityUtils.getItemsByType(ids[each], each)));
    return parents.flat().some(EntityUtils.isCreatedByMe);
  },

  /** Items that cannot be read count as missing. */
  async getItemsByType(ids: Maybe<readonly string[]>, type: ObjectType): Promise<Owned[]> {
    if (!ids?.length) return [];
    try {
      return await DomainContextProvider.queryByType(type).getByIds(ids);
    } catch (error) {
      CommonLogger.error('items could not be read', type, error);
      return [];
    }
  },

  isArchived: (entity: Maybe<{ archivedDate?: number | null }>): boolean => Boolean(entity?.archivedDate),

  getEntityIds: (entities: readonly { id: string }[]): string[] => entities.map(({ id }) => id),
};
