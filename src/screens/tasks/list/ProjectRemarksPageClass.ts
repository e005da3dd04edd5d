import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ApplicationState } from '~/access/ApplicationState';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { ShortPathClass } from '~/page-framework/project/path/ShortPathClass';
import { ProjectSectionPageClass } from '~/page-framework/project/ProjectSectionPageClass';
import { DimmedButtons } from '~/page-framework/widgets/DimmedButtons';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskState } from '~/vocabulary/TaskState';
import { createTaskQuickly } from '../create/createTaskQuickly';
import { OpenEditTask } from '../dialog/OpenEditTask';
import { createTaskSections } from './createTaskSections';
import { RemarksListClass } from './RemarksListClass';
import { TaskListViewModel } from './TaskListViewModel';

async function getCurrentProjectPath(): Promise<string | undefined> {
  const { currentProject, currentProjectId } = ApplicationState;
  if (!currentProjectId) return undefined;
  const isRead = currentProject?.id === currentProjectId;
  const projects = DomainContextProvider.queryByType(ObjectType.PROJECT);
  const project = isRead ? currentProject : await projects.getById(currentProjectId);
  return project ? PathUtils.getEntityPath(project) : undefined;
}

/** The tasks of a project and of everything below it. */
export class ProjectRemarksPageClass extends ProjectSectionPageClass<RemarksListClass> {
  private lastProjectId?: string | null;

  constructor() {
    const sections = createTaskSections({ place: getCurrentProjectPath, loggerPrefix: 'project-remarks' });
    const list = new RemarksListClass(new TaskListViewModel(sections, { onSelectItem: (id) => OpenEditTask(id) }));
    super({ id: 'project-remarks', weight: 12 }, list, new ShortPathClass());
    list.init({ search: true, onLoaded: (project) => this.showPlace(project) });
  }

  getShownTaskTypes = (): TaskState[] => this.tab.getShownTaskTypes();

  override prepareDomContent(content: Elements): void {
    super.prepareDomContent(content);
    const button = content.find('.big-blue-btn');
    const showNew = () => this.tab.openSection(TaskState.OPENED);
    onTap(button, 'big-blue-btn', () => createTaskQuickly(showNew));
    DimmedButtons.dimUnless(button, () => this.tab.canCreateNewItem());
  }

  override onShow(): void {
    const projectId = ApplicationState.getCurrentProjectId();
    if (projectId !== this.lastProjectId) this.topPos = 0;
    this.lastProjectId = projectId;
    super.onShow();
  }
}
