import { notify } from '~/kernel/ports/notify';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { MsProjectTaskHelper } from '~/offline-store/ms-project/MsProjectTaskHelper';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import { ProjectsLoading } from '~/offline-store/store/pulls/ProjectsLoading';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { DimmedButtons } from '~/page-framework/widgets/DimmedButtons';
import { OpenEditTask } from '../../tasks/dialog/OpenEditTask';
import { createTaskSections } from '../../tasks/list/createTaskSections';
import { RemarksListClass } from '../../tasks/list/RemarksListClass';
import { TaskListViewModel } from '../../tasks/list/TaskListViewModel';
import { hasMspPagesAccess } from './hasMspPagesAccess';
import { MspTaskCommandSender } from './MspTaskCommandSender';
import { showMspTaskName } from './showMspTaskName';

const getTaskId = (): string => RouteCommander.getKey('msp-task-id') ?? '';

async function getTaskPath(): Promise<string | undefined> {
  await new Promise((resolve) => ProjectsLoading.waitProjectsLoad(resolve));
  const task = MspTasksCollection.getItemById(getTaskId());
  return task && PathUtils.getEntityPath(task);
}

/** Returns the key of the text that says why the user cannot create a task here. */
function findRefusal(): string | undefined {
  const id = getTaskId();
  const { checkMspTaskAccess } = MsProjectTaskHelper;
  if (!id || !checkMspTaskAccess('task.create', id)) return 'msproject.tasks.noAccessCreate';
  return checkMspTaskAccess('mspTask.update', id) ? undefined : 'msproject.mspTasks.noAccessEdit';
}

function createTask(): void {
  const refusal = findRefusal();
  if (refusal) notify('error', refusal);
  else MspTaskCommandSender.sendTask(getTaskId());
}

/** The tasks that were created under one task of a schedule. */
export class MspTaskTasksPageClass extends BasePageClass {
  private readonly header = new MenuHelperClass(this.id);
  private readonly list: RemarksListClass;
  private heading?: Elements;

  constructor() {
    super({ id: 'msp-task-tasks', viewId: 'msp-task/msp-task-tasks', weight: 19 });
    const sections = createTaskSections({ place: getTaskPath, loggerPrefix: 'msp-task-remarks' });
    this.list = new RemarksListClass(new TaskListViewModel(sections, { onSelectItem: (id) => OpenEditTask(id) }));
    this.list.init({ search: true, showReportBlock: false, isPartOfPlace: true, getCurrentParentId: getTaskId });
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, { title: 'msproject.tasks.title', backPage: 'msp-tasks' });
    this.heading = content.find('.msp-task-name');
    this.list.prepareContent(content);
    const button = content.find('.big-blue-btn');
    onTap(button, 'big-blue-btn', createTask);
    DimmedButtons.dimUnless(button, () => !findRefusal());
  }

  override hasAccess(): boolean {
    return hasMspPagesAccess();
  }

  override onShow(): void {
    showMspTaskName(this.heading, getTaskId());
    this.list.onShow();
  }

  override onHide(): void {
    this.heading?.text('');
    this.list.onHide();
  }

  override onSwitchEnd(isIn: boolean): void {
    if (isIn) void this.list.updateList();
  }
}
