import { Broadcast } from '~/kernel/base/Broadcast';
import { followEvents } from '~/kernel/base/followEvents';
import { whileShown } from '~/kernel/base/whileShown';
import { latestOnly } from '~/kernel/values/latestOnly';
import { ApplicationState } from '~/access/ApplicationState';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import type { Elements } from '~/page-framework/dom/dom';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { awaitRights } from '~/page-framework/project/awaitRights';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import { returnToDocuments } from '~/screens/projects/documentation/returnToDocuments';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { AttachmentsTabListClass } from './AttachmentsTabListClass';

const TITLE = 'attachments.title';

/** The files of all tasks of a project. */
export class ProjectAttachmentsPageClass extends BasePageClass {
  private readonly header = new MenuHelperClass(this.id);
  private readonly list = new AttachmentsTabListClass({
    search: true,
    // A new file needs a task.
    buttons: { downloadButton: true, uploadButtons: false },
  });
  private readonly places = latestOnly();
  private readonly subscriptions = whileShown(() => [
    // Without its project, the list has nothing to load.
    followEvents([OnlineCheckEvents.online, ProjectsLoadEvents._onLoaded], () => this.openProject()),
    // Its name or place may have changed.
    followEvents([ProjectEntriesEvents.onProjectUpdated, ProjectEntriesEvents.onProjectBulkUpdated], () =>
      this.openProject(),
    ),
  ]);

  constructor() {
    super({ id: 'project-attachments', viewId: 'attachments/attachments-page', weight: 13 });
    // The next user must not find the name of the project.
    Broadcast.on(CalverinEvents.onLogout, () => this.header.setTitle(TITLE));
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, { title: TITLE, onBackClick: returnToDocuments });
    this.list.prepareContent(content.find('.attachments-container'));
  }

  override onShow(): void {
    this.list.onShow();
    this.subscriptions.onShow();
    void this.openProject();
  }

  override onHide(): void {
    this.places.drop();
    this.subscriptions.onHide();
    this.list.onHide();
  }

  override onRouteChanged(): void {
    void this.openProject();
  }

  private async openProject(): Promise<void> {
    const isNewest = this.places.next();
    const id = ApplicationState.getCurrentProjectId();
    try {
      const project = await readProject(id);
      if (!isNewest()) return;
      ProjectHelper.updateRemovedItem(this.content, project, id);
      this.header.setTitle(project?.name ?? TITLE);
      if (project) this.list.watchProject(project);
    } catch (failure) {
      showLostConnection('a project could not be read', failure);
      if (isNewest()) this.list.showFailure(id, () => void this.openProject());
    }
  }
}

/** From memory if it is there: then the page also opens without a connection. */
async function readProject(id: string | null): Promise<TreeItem | undefined> {
  await awaitRights();
  if (ProjectsCollection.canRead(id)) return ProjectsCollection.getItemById(id) as TreeItem;
  return DomainContextProvider.queryByType(ObjectType.PROJECT).getById(id);
}
