import { tryAction } from '~/server/rest/failures/tryAction';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { ObjectType } from '~/vocabulary/ObjectType';
import { CONST_RMTYPES } from './CONST_RMTYPES';

export type RemoveMethod = keyof typeof ProjectRemoves;

const projects = () => DomainContextProvider.controllerByType(ObjectType.PROJECT);
const folders = () => DomainContextProvider.controllerByType(ObjectType.FOLDER);
const plans = () => DomainContextProvider.controllerByType(ObjectType.PLAN);

/** Ignores the result: a removal resolves with false when the server accepts it with an empty answer. */
const send = (request: () => Promise<unknown>) => tryAction(() => request().then(() => true));

/** Archives and restores one item. If the request fails, a method shows the failure and returns false. */
export const ProjectRemoves = {
  removeProject: (id: string) => send(() => projects().archiveItems([id])),
  restoreProject: (id: string) => send(() => projects().restoreItems([{ id }])),
  removeFolder: (id: string) => send(() => folders().removeFolder([id])),
  restoreFolder: (id: string) => send(() => folders().restoreFolder([id])),
  removePlan: (id: string) => send(() => plans().removePlan([id])),

  async restorePlan(id: string): Promise<boolean> {
    ProjectsCollection.markAsRemoved(id, CONST_RMTYPES.CONST_RMTYPE_PROCESS);
    const isDone = await send(() => plans().restorePlan([id]));
    if (!isDone) ProjectsCollection.markAsRemoved(id, CONST_RMTYPES.CONST_RMTYPE_NOREMOVE);
    return isDone;
  },

  // The list of participants sends these requests itself.
  removeUser(_id: string): void {},
  restoreUser(_id: string): void {},
};
