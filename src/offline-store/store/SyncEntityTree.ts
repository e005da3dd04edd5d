import { ContractorParentInfo, type ParentInfo } from '~/kernel/values/objects/ContractorParentInfo';
import { ParentRelations } from '~/kernel/values/objects/ParentRelations';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TREE_KINDS } from '../project-tree/TREE_KINDS';
import type { StoreItem } from '../storage/StoreItem';
import { AppStore } from './AppStore';
import { MainCollections } from './MainCollections';

type Id = string | null | undefined;
type Item = Pick<StoreItem, 'type'> | null | undefined;
/** Returns false to stop the walk. */
type Visitor = (item: StoreItem) => unknown;

const kindsBelow = (kind: string) => [
  ...ParentRelations.getChildrenTypes(kind),
  ...ContractorParentInfo.getChildrenTypes(kind),
];

function canContain(from: string, wanted: string): boolean {
  const kinds = new Set([from]);
  for (const kind of kinds) for (const below of kindsBelow(kind)) kinds.add(below);
  return kinds.has(wanted);
}

const getEntity = (id: Id, type: string) => AppStore.getEntitySync({ id, type });

const getParentInfo = (id: Id, kind: string): ParentInfo => ParentRelations.getParentInfo(getEntity(id, kind));

function getParent(id: Id, kind: string): StoreItem | undefined {
  const parent = getParentInfo(id, kind);
  return getEntity(parent.id, parent.type);
}

function walkToRoot(id: Id, kind: string, visit: Visitor): void {
  const seen = new Set<StoreItem>();
  let item = getEntity(id, kind);
  // Damaged data may contain a cycle.
  while (item && !seen.has(item) && visit(item) !== false) {
    seen.add(item);
    const parent = ParentRelations.getParentInfo(item);
    item = getEntity(parent.id, parent.type);
  }
}

function walkInAncestors(id: Id, kind: string, visit: Visitor): void {
  const parent = getParentInfo(id, kind);
  walkToRoot(parent.id, parent.type, visit);
}

function collectAncestors(id: Id, kind: string, accepts: Visitor = () => true): StoreItem[] {
  const found: StoreItem[] = [];
  walkInAncestors(id, kind, (item) => found.push(item));
  return found.filter(accepts);
}

function getNearestAncestor(id: Id, kind: string, accepts: Visitor): StoreItem | undefined {
  let found: StoreItem | undefined;
  walkInAncestors(id, kind, (item) => {
    if (accepts(item)) found = item;
    return !found;
  });
  return found;
}

const isDescendantOf = (id: Id, kind: string, otherId: Id, otherKind: string): boolean =>
  Boolean(getNearestAncestor(id, kind, (item) => item.id === otherId && item.type === otherKind));

const isAncestorOf = (id: Id, kind: string, otherId: Id, otherKind: string): boolean =>
  isDescendantOf(otherId, otherKind, id, kind);

const isRoot = (id: Id, kind: string): boolean => !getParentInfo(id, kind).id;

function walkInEntities(type: string, onEntity: Visitor, filterCb?: Visitor): void {
  AppStore.walkInEntitiesSync({ type, onEntity, filterCb });
}

function collectEntities(kind: string, filter?: Visitor): StoreItem[] {
  const found: StoreItem[] = [];
  walkInEntities(kind, (item) => found.push(item), filter);
  return found;
}

function childrenOf(parentId: string, parentKind: string, type: string): StoreItem[] {
  const children = AppStore.getChildrenSync({ parentId, type });
  return MainCollections.inOrder(
    type,
    children.filter((child) => ParentRelations.getParentInfo(child).type === parentKind),
  );
}

function collectChildren(id: Id, kind: string, childKind = kind): StoreItem[] {
  if (!id) return collectEntities(kind, (item) => isRoot(item.id, kind));
  if (!ContractorParentInfo.isInChain(kind)) return childrenOf(id, kind, childKind);
  const item = getEntity(id, kind);
  return item ? ContractorParentInfo.prepareForCollectChildren(item, collectEntities) : [];
}

/** Descends only through kinds that can contain `wanted`. Asking for projects, folders or plans returns all three. */
function collectDescendants(id: Id, kind: string, wanted: string): StoreItem[] {
  const top = getEntity(id, kind);
  if (!top) return [];
  const found = TREE_KINDS.includes(wanted) ? TREE_KINDS : [wanted];
  const childKinds = new Map<string | undefined, string[]>();
  const childKindsOf = (from = kind) => {
    if (!childKinds.has(from)) {
      const relevant = kindsBelow(from).filter((below) => found.some((each) => canContain(below, each)));
      childKinds.set(from, [...new Set(relevant)]);
    }
    return childKinds.get(from)!;
  };
  const reached = new Set([top]);
  // A set's iterator also visits items added during the loop, each once.
  for (const { id: parentId, type: from } of reached) {
    for (const type of childKindsOf(from))
      for (const child of AppStore.getChildrenSync({ parentId, type })) reached.add(child);
  }
  reached.delete(top);
  return MainCollections.inOrder(
    wanted,
    [...reached].filter(({ type }) => found.includes(type ?? '')),
  );
}

/** Synchronous lookups of ancestors and descendants. Archived items are included while the archive is shown. */
export const SyncEntityTree = {
  isProject: (item: Item): boolean => item?.type === ObjectType.PROJECT,
  isTask: (item: Item): boolean => item?.type === ObjectType.TASK,
  isMspTask: (item: Item): boolean => item?.type === ObjectType.MSP_TASK,
  getChildrenTypes: ParentRelations.getChildrenTypes,

  getEntity,
  isExist: (id: Id, kinds: string | readonly string[]): boolean => [kinds].flat().some((kind) => getEntity(id, kind)),
  walkInEntities,
  collectEntities,

  getParentInfo,
  getParent,
  isRoot,
  walkToRoot,
  walkInAncestors,
  collectAncestors,
  getNearestAncestor,
  isDescendantOf,
  haveAncestor: isDescendantOf,
  isAncestorOf,
  haveDescendant: isAncestorOf,

  isChildOf(id: Id, kind: string, parentId: string, parentKind: string): boolean {
    const parent = getParentInfo(id, kind);
    return parent.id === parentId && parent.type === parentKind;
  },
  collectChildren,
  getChildren: collectChildren,
  walkInChildren(id: string, kind: string, otherKind: string, visit: Visitor): void {
    childrenOf(id, kind, otherKind).every((item) => visit(item) !== false);
  },
  walkInDescendants(id: Id, kind: string, otherKind: string, visit: Visitor): void {
    collectDescendants(id, kind, otherKind).every((item) => visit(item) !== false);
  },
};
