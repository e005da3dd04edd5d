import { tryAction } from '~/server/rest/tryAction';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { ObjectType } from '~/vocabulary/ObjectType';
import { CONST_RMTYPES } from './CONST_RMTYPES';

export type RemoveMethod = keyof typeof ProjectRemoves;

const projects = () => DomainContextProvider.controllerByType(ObjectType.PROJECT);
const folders = () => DomainContextProvider.controllerByType(ObjectType.FOLDER);
const plans = () => DomainContextProvider.controllerByType(ObjectType.PLAN);

/** Archives and restores one item. If the request fails, a method shows the failure and returns false. */
export const ProjectRemoves = {
  removeProject: (id: string) => tryAction(() => projects().archiveItems([id])),
  restoreProject: (id: string) => tryAction(() => projects().restoreItems([{ id }])),
  removeFolder: (id: string) => tryAction(() => folders().removeFolder([id])),
  restoreFolder: (id: string) => tryAction(() => folders().restoreFolder([id])),
  removePlan: (id: string) => tryAction(() => plans().removePlan([id])),

  async restorePlan(id: string): Promise<boolean> {
    ProjectsCollection.markAsRemoved(id, CONST_RMTYPES.CONST_RMTYPE_PROCESS);
    const isDone = await tryAction(() => plans().restorePlan([id]));
    if (!isDone) ProjectsCollection.markAsRemoved(id, CONST_RMTYPES.CONST_RMTYPE_NOREMOVE);
    return isDone;
  },

  // The list of participants sends these requests itself.
  removeUser(_id: string): void {},
  restoreUser(_id: string): void {},
};
