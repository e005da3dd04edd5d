import { makeLogger } from '~/kernel/base/makeLogger';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { CurrentUser } from '~/server/session/CurrentUser';
import { Acl } from '~/access/Acl';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Archive } from '../../archive/Archive';
import { AttachmentsCollection } from '../../collections/AttachmentsCollection';
import { ProjectSeparate } from '../../project-tree/ProjectSeparate';
import type { StoreItem } from '../../storage/StoreItem';
import type { ArchiveRequest, ProjectsRequest } from '../pulls/DataProcessor';
import { type ListGetter, MainModeListGetter } from './MainModeListGetter';
import { makeTextFilter } from '../makeTextFilter';
import { RestoreModeEntityGetter } from './RestoreModeEntityGetter';

const { ORGANIZATION, PROJECT, FOLDER, TASK, ATTACHMENT } = ObjectType;

const logger = makeLogger('restore-mode-list-getter');

const readArchive = (query: ArchiveRequest) =>
  new Promise<StoreItem[]>((resolve) => Archive.getData(query, (_isFailed, items) => resolve(items)));

const findEntity = (id: string | null | undefined, type: string) =>
  new Promise<StoreItem | undefined>((onLoaded) => RestoreModeEntityGetter.getEntity({ id, type, onLoaded }));

/** An archived item replaces a live one with its id. */
const join = (...lists: (readonly StoreItem[])[]) => [...new Map(lists.flat().map((item) => [item.id, item])).values()];

async function readArchivedChildren({ parentId, parentType, types, filterParams }: ProjectsRequest) {
  const parent = parentId
    ? { parentId, parentType: parentType ?? PROJECT }
    : { parentId: CurrentUser.getCurrentUser()?.organizationId as string | undefined, parentType: ORGANIZATION };
  const lists: StoreItem[][] = [];
  // Without a parent id the request would return all archived items of the kind.
  const kinds = parent.parentId ? Object.keys(types).filter((type) => types[type]) : [];
  for (const type of kinds) lists.push(await readArchive({ ...parent, type }));
  const matches = makeTextFilter(filterParams);
  return lists
    .flat()
    .filter((item) => Acl.hasAccessByPath('project.read', PathUtils.getEntityPath(item)) && matches(item));
}

async function addArchived(request: ProjectsRequest, liveParent: StoreItem | undefined, live: StoreItem[]) {
  const { parentId, parentType, sort, onLoaded } = request;
  const archived = await readArchivedChildren(request);
  const kinds = parentType === FOLDER ? [FOLDER, PROJECT] : [PROJECT, FOLDER];
  let parent = liveParent;
  for (const kind of kinds) parent ??= await findEntity(parentId, kind);
  onLoaded?.(parent, ProjectSeparate.separateByTypes(join(live, archived), sort));
}

/** Lists archived items together with the live ones. If the request fails, the cached ones are used. */
export const RestoreModeListGetter: ListGetter = {
  getProjects: (request) =>
    MainModeListGetter.getProjects({ ...request, onLoaded: (parent, live) => void addArchived(request, parent, live) }),

  getProjectTasks(request) {
    const query = { parentId: request.projectId, parentType: PROJECT, type: TASK, allDescendants: true };
    Archive.loadData(query, () => MainModeListGetter.getProjectTasks(request));
  },

  getProjectAttachments: () => logger.error('#getProjectAttachments: not implemented!'),

  getTaskAttachments({ taskId, onLoaded }) {
    Archive.getData({ parentId: taskId, parentType: TASK, type: ATTACHMENT }, (_isFailed, archived) =>
      onLoaded?.(join(AttachmentsCollection.getByParentId(taskId), archived)),
    );
  },

  getTaskComments: (request) => MainModeListGetter.getTaskComments(request),
};
