import { ObjectType } from '~/vocabulary/ObjectType';

export interface ParentInfo {
  /** Empty for a root. */
  id: string;
  type: string;
}

export interface TreeMember {
  id: string;
  type?: string;
  parentId?: string | null;
  parentType?: string | null;
  [field: string]: unknown;
}

/** For each kind: the field by which its children refer to it, and the kind of those children. */
const CHAIN = [
  { kind: ObjectType.ORGANIZATION, field: 'contractorId', childKind: ObjectType.CONTRACT },
  { kind: ObjectType.CONTRACT, field: 'contractId', childKind: ObjectType.JOB_TYPE },
  { kind: ObjectType.JOB_TYPE, field: 'jobTypeId', childKind: undefined },
];

const linkOf = (kind: string | undefined) => CHAIN.find((link) => link.kind === kind);

/**
 * Organisations have contracts, and contracts have job types. Each may also be a folder holding items of its own kind.
 */
export const ContractorParentInfo = {
  isInChain: (kind: string | undefined): boolean => Boolean(linkOf(kind)),

  /** The kinds that may be direct children; empty for a kind outside `CHAIN`. */
  getChildrenTypes(kind: string): string[] {
    const link = linkOf(kind);
    return link ? [kind, link.childKind ?? []].flat() : [];
  },

  getParentInfo(item: TreeMember): ParentInfo {
    const link = CHAIN.find(({ field }) => item[field]);
    if (link) return { id: item[link.field] as string, type: link.kind };
    const { parentId, parentType } = item;
    return parentId && parentType ? { id: parentId, type: parentType } : { id: '', type: '' };
  },

  prepareForCollectChildren<Item extends TreeMember>(
    item: Item,
    collect: (kind: string, filter: (child: Item) => boolean) => Item[],
  ): Item[] {
    if (item.isFolder) return collect(item.type ?? '', ({ parentId }) => parentId === item.id);
    const link = linkOf(item.type);
    return link?.childKind ? collect(link.childKind, (child) => child[link.field] === item.id && !child.parentId) : [];
  },
};
