import { ApplicationState } from '~/access/ApplicationState';
import { ProjectParentPathPresenter } from './ProjectParentPathPresenter';

/** The path of one given project, read anew at every call. */
export class ShortProjectParentPathPresenter extends ProjectParentPathPresenter {
  override async updatePath(projectId: string | null = ApplicationState.currentProjectId): Promise<void> {
    if (projectId) await this.load(projectId, this.includeFolders);
  }
}
