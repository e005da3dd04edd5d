import { CurrentUser } from '~/server/session/CurrentUser';
import { Acl } from '~/access/Acl';
import { MspTaskConst, type MspSyncState } from '~/vocabulary/MspTaskConst';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Right } from '~/vocabulary/Right';
import { ProjectsCollection } from '../project-tree/ProjectsCollection';
import type { StoreItem } from '../storage/StoreItem';
import { MainCollections } from '../store/MainCollections';
import { SyncEntityTree } from '../store/SyncEntityTree';
import { DeviceDataAge } from './DeviceDataAge';
import type { MspTask } from './MspTask';

type TaskOrId = Pick<StoreItem, 'id'> | string;

const { SYNC_STATE } = MspTaskConst;

/** The project of an MS Project task, and what follows from it. */
export const MsProjectTaskHelper = {
  isOldData: DeviceDataAge.isOld,

  getMspTaskProject(task: TaskOrId): StoreItem | undefined {
    const id = typeof task === 'string' ? task : task.id;
    return SyncEntityTree.getNearestAncestor(id, ObjectType.MSP_TASK, SyncEntityTree.isProject);
  },

  /** Returns '' when no known project contains the task. */
  getMspTaskProjectId: (task: TaskOrId): string => MsProjectTaskHelper.getMspTaskProject(task)?.id ?? '',

  /** When the project, or else one above it, was last synchronised with MS Project. */
  getPushedDate(task: TaskOrId): number | undefined {
    let pushedDate: number | undefined;
    ProjectsCollection.walkToRoot(MsProjectTaskHelper.getMspTaskProjectId(task), (project) => {
      pushedDate = project.pushedDate as number | undefined;
      return !pushedDate;
    });
    return pushedDate;
  },

  /** How far the latest change of the task has come. */
  getSyncState(task: MspTask): MspSyncState {
    const { modifiedDate = 0, modifiedByClientDate = 0 } = task;
    if (modifiedByClientDate > modifiedDate) return SYNC_STATE.ON_DEVICE;
    const pushedDate = MsProjectTaskHelper.getPushedDate(task) ?? 0;
    return modifiedDate > pushedDate ? SYNC_STATE.ON_TARNELL_SERVER : SYNC_STATE.ON_MSP_SERVER;
  },

  checkMspTaskAccess: (right: Right, task: TaskOrId): boolean =>
    Acl.hasAccess(right, MsProjectTaskHelper.getMspTaskProjectId(task)),

  /** Whether the user holds a right on at least one project, or on the organisation. */
  hasAccessInAnyProject(right: Right): boolean {
    const isRefusedInAll = MainCollections.walkInEntities(ObjectType.PROJECT, ({ id }) => !Acl.hasAccess(right, id));
    const organizationId = CurrentUser.getCurrentUser()?.organizationId ?? null;
    return !isRefusedInAll || Acl.hasAccess(right, organizationId, ObjectType.ORGANIZATION);
  },
};
