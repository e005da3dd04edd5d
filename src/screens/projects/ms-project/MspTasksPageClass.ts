import { onEvents } from '~/kernel/base/onEvents';
import { notify } from '~/kernel/ports/notify';
import { onRightsChanged } from '~/access/onRightsChanged';
import { ProjectEntries } from '~/offline-store/project-tree/ProjectEntries';
import type { Elements } from '~/page-framework/dom/dom';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { Navigation } from '~/page-framework/pages/Navigation';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { hasMspPagesAccess } from './hasMspPagesAccess';
import { MspTaskListsClass } from './MspTaskListsClass';
import { SchedulesReload } from './SchedulesReload';

/** The schedules of all projects that the user may read. */
export class MspTasksPageClass extends BasePageClass {
  private readonly header = new MenuHelperClass(this.id);
  private readonly lists = new MspTaskListsClass();

  constructor() {
    super({ id: 'msp-tasks', viewId: 'msp-task/msp-tasks', weight: 18 });
    // The rights on a project that is moved follow a moment later.
    onRightsChanged(ProjectEntries.makePruning(() => this.leaveIfRefused()));
    // While the projects were being loaded, nothing could be refused.
    onEvents(ProjectsLoadEvents._onLoaded, () => this.leaveIfRefused());
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, { title: 'msproject.mspTasks.title' });
    this.lists.prepareContent(content);
  }

  override hasAccess(): boolean {
    return hasMspPagesAccess();
  }

  override onShow(): void {
    this.lists.onShow();
    SchedulesReload.onPageShown();
  }

  override onHide(): void {
    this.lists.onHide();
    SchedulesReload.onPageHidden();
  }

  private leaveIfRefused(): void {
    if (!this.shown || hasMspPagesAccess()) return;
    notify('error', 'msproject.mspTasks.noAccessPage');
    Navigation.switchPage('dashboard-projects');
  }
}
