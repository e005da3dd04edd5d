import { Broadcast } from '~/kernel/base/Broadcast';
import { asTyped } from '~/kernel/text/asTyped';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import { ObjectType } from '~/vocabulary/ObjectType';
import { CollectionsConsts } from '../CollectionsConsts';
import { makeTextFilter, type TextFilter } from '../store/makeTextFilter';
import { MainCollections } from '../store/MainCollections';
import { ProjectsLoading } from '../store/pulls/ProjectsLoading';
import type { TreeItem } from './createByType';
import { ProjectSeparate, type SortedItem } from './ProjectSeparate';
import { ProjectTree } from './ProjectTree';

type Id = string | null | undefined;

export interface ListOptions {
  /** The types to list. Ignored when the roots are listed. */
  types: Readonly<Record<string, boolean>>;
  sort?: string;
  filterParams?: TextFilter;
  /** Lists all descendants, not only the direct children. */
  getAllChildren?: boolean;
  onLoaded?: (parent: TreeItem | undefined, items: TreeItem[]) => void;
}

const { PROJECT: CONSTS } = CollectionsConsts;

const real = {
  bus: Broadcast,
  collections: MainCollections,
  loading: ProjectsLoading as Pick<typeof ProjectsLoading, 'isLoaded' | 'waitProjectsLoad' | 'reloadProjects'>,
  mayRead: (item: TreeItem) => Acl.hasAccess('project.read', item.id),
};

/** The user's projects, folders and plans, for synchronous lookups. The items are shared: never modify them. */
export class ProjectsCollectionClass extends ProjectTree {
  readonly TYPES = CONSTS.CONST_TYPES;
  readonly SORT = CONSTS.CONST_SORT;
  readonly PLAN_STATUS = CONSTS.CONST_PLAN_STATUS;
  readonly REMOVES = {
    remove: CONSTS.CONST_RMTYPE_REMOVE,
    process: CONSTS.CONST_RMTYPE_PROCESS,
    noremove: CONSTS.CONST_RMTYPE_NOREMOVE,
  };
  private readonly parts: typeof real;

  constructor(parts: Partial<typeof real> = {}) {
    super(parts.bus, parts.collections);
    this.parts = { ...real, ...parts };
  }

  isLoaded(): boolean {
    return this.parts.loading.isLoaded();
  }

  /** Calls back once: immediately if the data is loaded, else when the load ends, with true if it failed. */
  waitProjectsLoad(callback: (isFailed: boolean) => void): void {
    this.parts.loading.waitProjectsLoad(callback);
  }

  /** Restarts the load unless the data is loaded. A `waitProjectsLoad` inside `callback` waits for the new load. */
  reloadProjects(callback?: () => void): void {
    this.parts.loading.reloadProjects(callback);
  }

  getCurrentProjectId(): string | null {
    return ApplicationState.getCurrentProjectId();
  }

  getCurrentParentId(): string | null {
    return ApplicationState.getCurrentParentId();
  }

  getCurrentParent(): TreeItem | undefined {
    return this.getItemById(this.getCurrentParentId());
  }

  /** For a project, returns the project itself. */
  getParentProject(item: { id: string } | null | undefined): TreeItem | undefined {
    return this.findUpwards(item?.id, ({ type }) => type === ObjectType.PROJECT);
  }

  isReadOnly(id: Id): boolean {
    return Boolean(this.getItemById(id)?.odataId);
  }

  isRoot(id: Id): boolean {
    const item = this.getItemById(id);
    return Boolean(item && (item.parentType === ObjectType.ORGANIZATION || !this.isExist(item.parentId)));
  }

  canRead(id: Id): boolean {
    return this.isExist(id) && Boolean(this.findUpwards(id, this.parts.mayRead));
  }

  /** Whether the item has the attribute, with a value that the list still lacks. */
  isHasAttribute(item: Pick<TreeItem, 'attributes'>, list: readonly string[], name: string): boolean {
    const value = item.attributes?.[name];
    return typeof value === 'string' && value !== '' && !list.includes(value);
  }

  /** Visits the top projects. An unreadable one is replaced by its topmost readable descendants. */
  getRoots(visit: (root: TreeItem) => void): void {
    const roots = new Set<TreeItem>();
    this.walkInProjects((item) => {
      const isTopmost = !item.parentId || item.parentType === ObjectType.ORGANIZATION;
      if (isTopmost && item.type === ObjectType.PROJECT) this.addReadable(item, roots);
    });
    for (const root of roots) visit(root);
  }

  /** The items that the user may not read and that have no readable descendant. */
  getUnreadable(): TreeItem[] {
    const readable = new Set<TreeItem>();
    this.walkInProjects((item) => {
      if (!this.getParent(item)) this.addReadable(item, readable);
    });
    const needed = new Set<TreeItem>();
    for (const { id } of readable) {
      this.walkToRoot(id, (item) => !needed.has(item) && needed.add(item));
      this.walkInChildren(id, (item) => needed.add(item));
    }
    return [...this.items].filter((item) => !needed.has(item));
  }

  /** Calls back once the load has succeeded or failed. Without `parentId` it lists the roots. */
  getProjectsById(parentId: Id, { types, sort, filterParams, getAllChildren, onLoaded }: ListOptions): void {
    this.waitProjectsLoad(() => {
      if (!onLoaded) return;
      const matches = makeTextFilter(filterParams);
      const list: TreeItem[] = [];
      if (!parentId && !getAllChildren) this.getRoots((root) => matches(root) && list.push(root));
      this.walkInChildren(parentId, (item) => {
        if (types[item.type] && matches(item)) list.push(item);
        return Boolean(getAllChildren);
      });
      onLoaded(this.getItemById(parentId), this.separateByTypes(list, sort));
    });
  }

  /** The descendants of `rootId` whose name contains every word. `words` must be in lower case. */
  find(rootId: Id, words: readonly string[] | null | undefined, type?: string): TreeItem[] {
    const found: TreeItem[] = [];
    if (!words) return found;
    this.walkInChildren(rootId, (item) => {
      const name = asTyped(item.name ?? '').toLocaleLowerCase();
      if ((!type || item.type === type) && words.every((word) => name.includes(word))) found.push(item);
    });
    return found;
  }

  separateByTypes<Item extends SortedItem>(items: readonly Item[], sort?: string): Item[] {
    return ProjectSeparate.separateByTypes(items, sort);
  }

  /** Goes no deeper than the first readable item of each branch: a right holds for all below it. */
  private addReadable(top: TreeItem, found: Set<TreeItem>): void {
    const take = (item: TreeItem) => this.parts.mayRead(item) && found.add(item);
    if (!take(top)) this.walkInChildren(top.id, (item) => !take(item));
  }

  private findUpwards(id: Id, accepts: (item: TreeItem) => boolean): TreeItem | undefined {
    let found: TreeItem | undefined;
    this.walkToRoot(id, (item) => {
      if (accepts(item)) found = item;
      return !found;
    });
    return found;
  }
}

export const ProjectsCollection = new ProjectsCollectionClass();
