import type { ObjectType } from '~/vocabulary/ObjectType';
import type { Right } from '~/vocabulary/Right';
import type { StoreItem } from '../../storage/StoreItem';
import type { TextFilter } from '../makeTextFilter';
import type { PullData } from './PullData';

export interface EntityRequest {
  id: string | null | undefined;
  /** The kind. */
  type: string;
}

export interface ProjectsRequest {
  /** If absent, the root projects are listed. */
  parentId?: string | null;
  parentType?: string;
  types: Readonly<Record<string, boolean>>;
  sort?: string;
  filterParams?: TextFilter;
  onLoaded?: (parent: StoreItem | undefined, items: StoreItem[]) => void;
}

export interface TasksRequest {
  projectId: string;
  filters?: unknown;
  useIncludedFilter?: boolean;
  sortParams?: { field: string; isReverse?: boolean };
  onLoaded?: (tasks: StoreItem[]) => void;
}

export interface TaskPartsRequest {
  taskId: string;
  onLoaded?: (items: StoreItem[]) => void;
}

export interface WalkRequest {
  type: string;
  filterCb?: (item: StoreItem) => unknown;
  /** Returns false to stop the walk. */
  onEntity?: (item: StoreItem) => unknown;
  onDone?: () => void;
}

export interface ChildrenRequest {
  parentId: string;
  type: string;
}

export interface PermissionRequest extends EntityRequest {
  type: ObjectType;
  action: Right;
}

/** Which archived items are wanted. */
export interface ArchiveRequest {
  id?: string;
  type?: string;
  /** Several kinds at once. Only lookups in the cache support this. */
  types?: Readonly<Record<string, boolean>>;
  parentId?: string;
  parentType?: string;
  allDescendants?: boolean;
  onLoaded?: (isFailed?: boolean, items?: StoreItem[]) => void;
}

/** The implementation of the store for one mode. */
export interface DataProcessor {
  readonly name: string;
  getProjects(request: ProjectsRequest): void;
  getProjectTasks(request: TasksRequest): void;
  getProjectAttachments(request: { projectId: string }): void;
  getTaskAttachments(request: TaskPartsRequest): void;
  getTaskComments(request: TaskPartsRequest): void;
  getEntity(request: EntityRequest & { onLoaded?: (item?: StoreItem) => void }): void;
  getEntitySync(request: EntityRequest): StoreItem | undefined;
  walkInEntitiesSync(request: WalkRequest): void;
  getChildrenSync(request: ChildrenRequest): readonly StoreItem[];
  havePermissionSync(request: PermissionRequest): boolean;
  loadData(request: ArchiveRequest): void;
  processPullData(kind: string, record: PullData): void;
}
