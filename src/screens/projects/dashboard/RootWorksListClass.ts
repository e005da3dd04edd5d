import type { Project } from '~/entities/project/Project';
import { makePlacedRow } from '../works/makePlacedRow';
import type { ProjectRow } from '../works/makeProjectRow';
import { ProjectWorksListClass, type WorksListParams } from '../works/ProjectWorksListClass';

/** The topmost projects that the user can see. */
export class RootWorksListClass extends ProjectWorksListClass {
  override defineParams(params: WorksListParams): WorksListParams {
    return super.defineParams({ ...params, addItem: { title: 'project.root-works.addPrompt' } });
  }

  override getProjectToLoadId(): null {
    return null;
  }

  override createScopeItem(project: Project): ProjectRow {
    return makePlacedRow(project);
  }

  /** There is no parent to check the right on, so the server decides. */
  override canCreateNewItem(): boolean {
    return true;
  }
}
