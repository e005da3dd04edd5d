import { AppStore } from '~/offline-store/store/AppStore';
import { ProjectPathClass } from '~/page-framework/project/path/ProjectPathClass';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import { ProjectSectionPageClass } from '~/page-framework/project/ProjectSectionPageClass';
import { ProjectOrgWorkersClass } from './ProjectOrgWorkersClass';

/** Who takes part in a project, by role. There is nothing to see while the archive is shown. */
export class ProjectIcPageClass extends ProjectSectionPageClass<ProjectOrgWorkersClass> {
  constructor() {
    super({ id: 'project-ic', weight: 14 }, new ProjectOrgWorkersClass(), new ProjectPathClass());
    this.tab.init({ onLoaded: (project) => this.showPlace(project) });
  }

  override onShow(): void {
    if (AppStore.isRestoreMode()) ProjectHelper.goToDashboard();
    else super.onShow();
  }
}
