import { AppStore } from '~/offline-store/store/AppStore';
import { ProjectPathClass } from '~/page-framework/project/path/ProjectPathClass';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import { ProjectSectionPageClass } from '~/page-framework/project/ProjectSectionPageClass';
import { ProjectSettingsListClass } from './ProjectSettingsListClass';

/** The settings of a project or work. There are none while the archive is shown. */
export class ProjectSettingsPageClass extends ProjectSectionPageClass<ProjectSettingsListClass> {
  constructor() {
    super({ id: 'project-settings', weight: 15 }, new ProjectSettingsListClass(), new ProjectPathClass());
    this.tab.init({
      showAdditional: true,
      onLoaded: (project) => {
        this.showPlace(project);
        this.content?.toggleClass('is-root-item', ProjectHelper.isRoot(project));
      },
    });
  }

  override onShow(): void {
    if (AppStore.isRestoreMode()) ProjectHelper.goToDashboard();
    else super.onShow();
  }

  override onBeforeHide(): void {
    this.tab.leaveField();
  }
}
