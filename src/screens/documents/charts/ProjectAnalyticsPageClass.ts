import { AppStore } from '~/offline-store/store/AppStore';
import type { HeaderParams } from '~/page-framework/header/MenuHelperClass';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import { ProjectSectionPageClass } from '~/page-framework/project/ProjectSectionPageClass';
import { AnalyticsTabClass } from './AnalyticsTabClass';

/** The charts of a project. There are none while the archive is shown. */
export class ProjectAnalyticsPageClass extends ProjectSectionPageClass<AnalyticsTabClass> {
  constructor() {
    super({ id: 'project-analytics', weight: 14 }, new AnalyticsTabClass());
    this.tab.init({ onLoaded: (place) => this.showPlace(place) });
  }

  override onShow(): void {
    if (AppStore.isRestoreMode()) ProjectHelper.goToDashboard();
    else super.onShow();
  }

  protected override forgetUser(): void {
    this.tab.getViewModel().forgetUser();
  }

  protected override getHeaderParams(): HeaderParams {
    const viewModel = this.tab.getViewModel();
    return {
      analytics: {
        onReload: () => viewModel.onReload(),
        onPressDashboard: () => viewModel.onChangeSelectorState(),
      },
    };
  }
}
