import { latestOnly } from '~/kernel/values/latestOnly';
import { ApplicationState } from '~/access/ApplicationState';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import type { Elements } from '~/page-framework/dom/dom';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import { returnToDocuments } from '~/screens/projects/documentation/returnToDocuments';
import { AttachmentsTabListClass } from './AttachmentsTabListClass';

/** The files of all tasks of a project. */
export class ProjectAttachmentsPageClass extends BasePageClass {
  private readonly header = new MenuHelperClass(this.id);
  private readonly list = new AttachmentsTabListClass({
    search: true,
    // A new file needs a task.
    buttons: { downloadButton: true, uploadButtons: false },
  });
  private readonly places = latestOnly();

  constructor() {
    super({ id: 'project-attachments', viewId: 'attachments/attachments-page', weight: 13 });
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, { title: 'attachments.title', onBackClick: returnToDocuments });
    this.list.prepareContent(content.find('.attachments-container'));
  }

  override onShow(): void {
    this.list.onShow();
    void this.openProject();
  }

  override onHide(): void {
    this.places.drop();
    this.list.onHide();
  }

  override onRouteChanged(): void {
    void this.openProject();
  }

  private async openProject(): Promise<void> {
    const isNewest = this.places.next();
    await awaitStartContexts();
    const id = ApplicationState.getCurrentProjectId();
    const project = ProjectsCollection.canRead(id)
      ? (ProjectsCollection.getItemById(id) as TreeItem)
      : await ProjectHelper.getProjectById(id);
    if (!project || !isNewest()) return;
    this.header.setTitle(project.name);
    this.list.watchProject(project);
  }
}
