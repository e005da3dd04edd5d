import { notify } from '~/kernel/ports/notify';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import { ProjectsLoading } from '~/offline-store/store/pulls/ProjectsLoading';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { DimmedButtons } from '~/page-framework/widgets/DimmedButtons';
import { OpenEditTask } from '../../tasks/dialog/OpenEditTask';
import { createTaskSections } from '../../tasks/list/createTaskSections';
import { RemarksListClass } from '../../tasks/list/RemarksListClass';
import { TaskListViewModel } from '../../tasks/list/TaskListViewModel';
import { MspTaskCommandSender } from './MspTaskCommandSender';
import { MspTaskPartsPage } from './MspTaskPartsPage';

/** The tasks that were created under one task of a schedule. */
export class MspTaskTasksPageClass extends MspTaskPartsPage {
  protected readonly list: RemarksListClass;

  constructor() {
    super('tasks', 19);
    const sections = createTaskSections({ place: () => this.getTaskPath(), loggerPrefix: 'msp-task-remarks' });
    this.list = new RemarksListClass(new TaskListViewModel(sections, { onSelectItem: (id) => OpenEditTask(id) }));
    this.list.init({ search: true, showReportBlock: false, isPartOfPlace: true, getCurrentParentId: this.getTaskId });
  }

  override prepareDomContent(content: Elements): void {
    super.prepareDomContent(content);
    const button = content.find('.big-blue-btn');
    onTap(button, 'big-blue-btn', () => this.createTask());
    DimmedButtons.dimUnless(button, () => !this.findRefusal());
  }

  override onSwitchEnd(isIn: boolean): void {
    if (isIn) void this.list.updateList();
  }

  private async getTaskPath(): Promise<string | undefined> {
    await new Promise((resolve) => ProjectsLoading.waitProjectsLoad(resolve));
    const task = MspTasksCollection.getItemById(this.getTaskId());
    return task && PathUtils.getEntityPath(task);
  }

  private createTask(): void {
    const refusal = this.findRefusal();
    if (refusal) notify('error', refusal);
    else MspTaskCommandSender.sendTask(this.getTaskId());
  }
}
