type Id = string | number;

export interface FlatTreeNode {
  id: Id;
  children: Id[];
}

/** A tree stored as a flat list of nodes with child ids, for a few hundred nodes. Ids are compared as strings. */
export class FlatTreeClass<T extends FlatTreeNode> {
  private tree: T[];

  constructor({ tree = [] }: { tree?: T[] } = {}) {
    this.tree = tree;
  }

  setTree(tree: T[]): void {
    this.tree = tree;
  }

  clear(): void {
    this.tree = [];
  }

  get(id: Id | undefined): T | undefined {
    return this.tree.find((node) => String(node.id) === String(id));
  }

  getParent(id: Id): T | undefined {
    return this.tree.find(({ children }) => children.some((child) => String(child) === String(id)));
  }

  getParentId(id: Id): Id | undefined {
    return this.getParent(id)?.id;
  }

  /** Without an id, the roots. */
  getChildrenIds(id?: Id): Id[] | undefined {
    return id === undefined ? this.getRootIds() : this.get(id)?.children;
  }

  getChildren(id?: Id): T[] {
    return this.getArr(this.getChildrenIds(id) ?? []);
  }

  getAllChildrenIds(id?: Id): Id[] {
    return this.getAllChildren(id).map((node) => node.id);
  }

  /** All descendants, each before its own children; for an unknown id, the whole tree. */
  getAllChildren(id?: Id): T[] {
    return this.getBranches(this.get(id)?.children ?? this.getRootIds());
  }

  /** Ids without a node are left out. */
  getArr(ids: readonly Id[]): T[] {
    return ids.map((id) => this.get(id)).filter((node) => node !== undefined);
  }

  walkInItems(visit: (node: T) => unknown): void {
    this.tree.forEach(visit);
  }

  walkInTree(visit: (node: T) => unknown): void {
    this.getAllChildren().forEach(visit);
  }

  private getRootIds(): Id[] {
    const children = new Set(this.tree.flatMap((node) => node.children.map(String)));
    return this.tree.map(({ id }) => id).filter((id) => !children.has(String(id)));
  }

  private getBranches(ids: readonly Id[]): T[] {
    return this.getArr(ids).flatMap((node) => [node, ...this.getBranches(node.children)]);
  }
}
