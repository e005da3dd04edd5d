import { AppConfig } from '~/kernel/config/AppConfig';
import { UseConfig } from '~/kernel/config/UseConfig';
import { notify } from '~/kernel/ports/notify';
import { translate } from '~/i18n/translate';
import { Acl } from '~/access/Acl';
import type { Elements } from '~/page-framework/dom/dom';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import { Route } from '~/page-framework/router/Route';
import { PolicyType } from '~/vocabulary/PolicyType';
import { RootWorksListClass } from './RootWorksListClass';

function openProject(project: TreeItem): void {
  const tab = Acl.hasAccessByEntity(PolicyType.project_read, project) && ProjectHelper.getFirstTabAccessed(project);
  if (tab) Route.pushState(`/${tab}/pj=${project.id}`);
  else notify('error', 'project.access.no-read');
}

/** The page after the login: the user's projects. */
export class DashboardProjectsPageClass extends BasePageClass {
  private readonly header = new MenuHelperClass('dash-projects');
  private readonly list = new RootWorksListClass();

  constructor() {
    super({ id: 'dashboard-projects', weight: 3 });
    this.list.init({ onItemSelect: (_id, _rowElement, _element, project) => openProject(project) });
    UseConfig.on(({ useNew }) => {
      if (useNew) this.showRootCreation();
    });
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, { title: 'dash-projects.title' });
    this.list.prepareContent(content.find('.dash-projects'));
    this.showRootCreation();
  }

  /** Starts loading without waiting for the end of the slide. */
  override onShow(): void {
    this.list.onShow();
    void this.list.updateList();
  }

  override onHide(): void {
    this.list.onHide();
  }

  private showRootCreation(): void {
    const isOff = AppConfig.features.canCreateRootProject === false;
    this.content?.find('.projects-editing-pane').toggleClass('tq-hide', isOff);
    this.content?.find('.n-empty-list').text(translate.getTranslate(isOff ? 'empty.projectsNoBtn' : 'empty.projects'));
  }
}
