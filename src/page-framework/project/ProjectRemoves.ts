import { showFailure } from '~/server/rest/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { ObjectType } from '~/vocabulary/ObjectType';
import { CONST_RMTYPES } from './CONST_RMTYPES';

export type RemoveMethod = keyof typeof ProjectRemoves;

const projects = () => DomainContextProvider.controllerByType(ObjectType.PROJECT);
const folders = () => DomainContextProvider.controllerByType(ObjectType.FOLDER);
const plans = () => DomainContextProvider.controllerByType(ObjectType.PLAN);

const outcome = (request: Promise<unknown>): Promise<boolean> =>
  request.then(
    () => true,
    (failure: unknown) => (showFailure(failure), false),
  );

/** Archives and restores one item. A failure is shown here, and answered with false. */
export const ProjectRemoves = {
  removeProject: (id: string) => outcome(projects().archiveItems([id])),
  restoreProject: (id: string) => outcome(projects().restoreItems([{ id }])),
  removeFolder: (id: string) => outcome(folders().removeFolder([id])),
  restoreFolder: (id: string) => outcome(folders().restoreFolder([id])),
  removePlan: (id: string) => outcome(plans().removePlan([id])),

  async restorePlan(id: string): Promise<boolean> {
    ProjectsCollection.markAsRemoved(id, CONST_RMTYPES.CONST_RMTYPE_PROCESS);
    const isDone = await outcome(plans().restorePlan([id]));
    if (!isDone) ProjectsCollection.markAsRemoved(id, CONST_RMTYPES.CONST_RMTYPE_NOREMOVE);
    return isDone;
  },

  // The list of participants sends these requests itself.
  removeUser(_id: string): void {},
  restoreUser(_id: string): void {},
};
