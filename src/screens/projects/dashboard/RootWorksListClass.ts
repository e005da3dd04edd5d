import { ProjectWorksListClass, type WorksListParams } from '../works/ProjectWorksListClass';

/** The topmost projects that the user can see. */
export class RootWorksListClass extends ProjectWorksListClass {
  override defineParams(params: WorksListParams): WorksListParams {
    return super.defineParams({ ...params, addItem: { title: 'project.root-works.addPrompt' } });
  }

  override getProjectToLoadId(): null {
    return null;
  }

  /** There is no parent to check the right on, so the server decides. */
  override canCreateNewItem(): boolean {
    return true;
  }
}
