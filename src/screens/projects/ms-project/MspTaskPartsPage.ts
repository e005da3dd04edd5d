import { onEvents } from '~/kernel/base/onEvents';
import { MsProjectTaskHelper } from '~/offline-store/ms-project/MsProjectTaskHelper';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import { ProjectsLoading } from '~/offline-store/store/pulls/ProjectsLoading';
import type { Elements } from '~/page-framework/dom/dom';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { MspTasksEvents } from '~/vocabulary/events/entities/MspTasksEvents';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { hasMspPagesAccess } from './hasMspPagesAccess';
import { SchedulesReload } from './SchedulesReload';

type Kind = 'comments' | 'tasks';

interface PartsList {
  prepareContent(content: Elements): unknown;
  onShow(): void;
  onHide(): void;
  onRouteChanged(): void;
  updateList(): unknown;
}

const CREATE_RIGHTS = { comments: 'comment.create', tasks: 'task.create' } as const;

/** Lists what belongs to one task of a schedule: its comments, or the tasks that were created under it. */
export abstract class MspTaskPartsPage extends BasePageClass {
  protected abstract readonly list: PartsList;
  private readonly header = new MenuHelperClass(this.id);
  private heading?: Elements;
  private shownId = '';

  constructor(
    private readonly kind: Kind,
    weight: number,
  ) {
    super({ id: `msp-task-${kind}`, viewId: `msp-task/msp-task-${kind}`, weight });
    onEvents([ProjectsLoadEvents._onLoaded, MspTasksEvents.onOutdated], () => {
      if (!this.shown) return;
      this.showTaskName();
      this.list.updateList();
    });
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, { title: `msproject.${this.kind}.title`, backPage: 'msp-tasks' });
    this.heading = content.find('.n-content h2').first();
    this.list.prepareContent(content);
  }

  override hasAccess(): boolean {
    return hasMspPagesAccess();
  }

  override onShow(): void {
    this.showTaskName();
    this.list.onShow();
  }

  override onHide(): void {
    this.heading?.text('');
    this.list.onHide();
  }

  /** A link may lead from one task to another. Popups change the address, too. */
  override onRouteChanged(): void {
    if (this.getTaskId() === this.shownId) return;
    this.showTaskName();
    this.list.onRouteChanged();
    this.list.updateList();
  }

  /** The task of the schedule; '' if the address names none. */
  protected readonly getTaskId = (): string => RouteCommander.getKey('msp-task-id') ?? '';

  /** Returns the key of the text that says why the user cannot add anything here. */
  protected findRefusal(): string | undefined {
    const id = this.getTaskId();
    const { checkMspTaskAccess } = MsProjectTaskHelper;
    // A schedule that is imported anew has other tasks, while the page of a former one stays.
    if (id && !MspTasksCollection.getItemById(id)) return 'msproject.mspTasks.noElement';
    if (!id || !checkMspTaskAccess(CREATE_RIGHTS[this.kind], id)) return `msproject.${this.kind}.noAccessCreate`;
    return checkMspTaskAccess('mspTask.update', id) ? undefined : 'msproject.mspTasks.noAccessEdit';
  }

  /** After a reload of the page, the tasks come a moment later. */
  private showTaskName(): void {
    this.heading?.text('');
    const id = (this.shownId = this.getTaskId());
    ProjectsLoading.waitProjectsLoad(() => {
      const { outlinePosition, name } = MspTasksCollection.getItemById(id) ?? {};
      this.heading?.text([outlinePosition, name].filter(Boolean).join(' '));
      SchedulesReload.loadIfMissing(id, () => this.shown && id === this.shownId);
    });
  }
}
