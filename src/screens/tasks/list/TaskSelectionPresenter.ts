import isEqual from 'fast-deep-equal';
import { action, computed, makeObservable, observable, observableRef } from 'mobx';
import { onlyIf } from '~/kernel/base/followEvents';
import { makeTimeLogger } from '~/kernel/base/makeTimeLogger';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { whileShown } from '~/kernel/base/whileShown';
import { onNewDay } from '~/kernel/dates/onNewDay';
import { Helper } from '~/kernel/Helper';
import { hasUnsentChangesOf } from '~/kernel/ports/hasUnsentChangesOf';
import { ErrorReporterModule } from '~/kernel/reporting/ErrorReporterModule';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { latestOnly } from '~/kernel/values/latestOnly';
import { isFinal } from '~/server/rest/failures/isFinal';
import { OnlineUtils } from '~/server/session/OnlineUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { ApplicationState } from '~/access/ApplicationState';
import type { Task } from '~/entities/task/Task';
import { reportTime } from '~/offline-store/store/pulls/reportTime';
import { awaitRights } from '~/page-framework/project/awaitRights';
import { describePlace, listPlaceNames } from '~/page-framework/project/describePlace';
import { type Page, pagedList } from '~/components/lists/pagedList';
import { ContextMode } from '~/vocabulary/ContextMode';
import { AttachmentEvents } from '~/vocabulary/events/entities/AttachmentEvents';
import { CommentEvents } from '~/vocabulary/events/entities/CommentEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { ReportEvents } from '~/vocabulary/events/entities/ReportEvents';
import { RIGHTS_EVENTS } from '~/vocabulary/events/RIGHTS_EVENTS';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { DEFAULT_TASK_LIMIT } from '../TaskUtils';
import type { BaseTaskSelection, TaskListSettings } from './BaseTaskSelection';
import { makeTaskListItem, type TaskListItem } from './makeTaskListItem';
import { RemarksGroupType } from './RemarksGroupType';
import { type TaskActionKind, TaskActions } from './TaskActions';
import { TaskDetails } from './TaskDetails';
import { TaskSelectionPriority } from './TaskSelectionPriority';
import { words } from './words';

export interface TaskSectionParams {
  /** The path of the place whose tasks are listed. Without one the section stays empty. */
  getAncestry: () => Promise<string | undefined>;
  priority?: TaskSelectionPriority;
  settings: TaskListSettings;
  online: BaseTaskSelection;
  /** For a phone that reads its own copy. */
  offline: BaseTaskSelection;
}

/** A run of cards of one project. Without grouping there is one, whose title is empty. */
export interface TaskGroup {
  id: string;
  sectionTitle: string;
  elements: readonly TaskListItem[];
}

export const EMPTY_PROJECT_ID = 'EMPTY_PROJECT_ID';

const hasCopy = () => DomainContextProvider.byType(ObjectType.TASK).mode === ContextMode.OFFLINE;

/** The tasks of one state in a task list. */
export class TaskSelectionPresenter {
  isOpenSelection = false;
  private selectedIds: ReadonlySet<string> = new Set();
  private selection: BaseTaskSelection;
  private readonly starts = latestOnly();
  private readonly details = new TaskDetails();
  /** Whether the shown tasks were read by project. In another order, nearly every task would begin a group. */
  private isGrouped = false;
  /** The project whose tasks are listed. */
  private listedId?: string;

  private readonly list = pagedList<Task>({
    read: (page) => this.read(page),
    pageSize: DEFAULT_TASK_LIMIT,
    events: [
      onlyIf(ProjectTaskEvents.onCreated, ({ state }) => state === this.name),
      onlyIf(
        ProjectTaskEvents.onUpdated,
        // A task that is restored, moved here, or now matches the filters, is announced without its state.
        ({ id, state, restoredDate, ancestry }) =>
          Boolean(restoredDate || ancestry) || state === this.name || this.isShown(id) || this.mayComeIn,
      ),
      onlyIf(ProjectTaskEvents.onDeleted, (ids) => Object.keys(ids).some((id) => this.isShown(id))),
      onlyIf([CommentEvents.onUpdated, AttachmentEvents.onCreated, AttachmentEvents.onUpdated], ({ ancestry }) =>
        this.isAboutShown(ancestry),
      ),
      ...[CommentEvents.onDeleted, AttachmentEvents.onDeleted, ReportEvents.onCreated, ReportEvents.onDeleted],
      ...[ProjectEntriesEvents.onProjectUpdated, ProjectEntriesEvents.onPlanUpdated],
      ...[ProjectEntriesEvents.onFolderUpdated, ProjectEntriesEvents.beforeRemove],
      ...[UserEntriesEvents.onUserUpdated, UserEntriesEvents.onUserDeleted],
      ...RIGHTS_EVENTS,
      // Due dates that have passed change their colour.
      onNewDay,
    ],
    onLoaded: (tasks) => {
      this.isGrouped = this.params.settings.groupingMode === RemarksGroupType.ON;
      void this.details.update(tasks);
    },
  });

  private readonly subscriptions = whileShown((): Release[] => [
    this.list.open(),
    // The server and the phone's database may hold different tasks.
    onEvents([OnlineCheckEvents.online, OnlineCheckEvents.offline], () => Helper.isNative && this.updateList()),
    onEvents(ProjectTaskEvents.onCreated, (task) => {
      if (task.state === this.name) ErrorReporterModule.captureMessage(task);
    }),
    () => this.forget(),
  ]);

  constructor(private readonly params: TaskSectionParams) {
    this.selection = params.online;
    makeObservable<this, 'selectedIds' | 'baseItems' | 'select' | 'forget'>(this, {
      isOpenSelection: observable,
      selectedIds: observableRef,
      baseItems: computed,
      showedTasks: computed,
      selectedTasks: computed,
      sectionElements: computed,
      openSelection: action,
      select: action,
      forget: action,
    });
  }

  get name() {
    return this.params.online.name;
  }

  get priority(): TaskSelectionPriority {
    return this.params.priority ?? TaskSelectionPriority.LOW;
  }

  get searchValue(): string {
    return this.params.settings.searchValue;
  }

  get isLoading(): boolean {
    return this.list.isLoading;
  }

  get hasFailed(): boolean {
    return this.list.hasFailed;
  }

  /** Nothing has been found. */
  get isEmpty(): boolean {
    return !this.isLoading && !this.hasFailed && !this.tasks.length;
  }

  get showMoreButton(): boolean {
    return this.list.hasNext;
  }

  get tasks(): readonly Task[] {
    return this.list.items;
  }

  get showedTasks(): readonly TaskListItem[] {
    const selected = new Set(EntityUtils.getEntityIds(this.selectedTasks));
    return this.baseItems.map((item) => ({ ...item, isSelected: selected.has(item.id) }));
  }

  /**
   * Leaves out tasks that are no longer listed, so that no action reaches what the user cannot see, and those that a
   * colleague has restored: they have no check box to untick.
   */
  get selectedTasks(): readonly Task[] {
    return this.tasks.filter((task) => this.selectedIds.has(task.id) && EntityUtils.isArchived(task));
  }

  /** The tasks arrive sorted by project, so each project is one run; with the important ones first, at most two. */
  get sectionElements(): readonly TaskGroup[] {
    const items = this.showedTasks;
    if (!items.length) return [];
    if (!this.isGrouped) return [{ id: EMPTY_PROJECT_ID, sectionTitle: '', elements: items }];
    const groups: { id: string; sectionTitle: string; elements: TaskListItem[] }[] = [];
    for (const [index, { projectId }] of this.tasks.entries()) {
      const last = groups.at(-1);
      if (last?.id === projectId) last.elements.push(items[index]!);
      else {
        const project = this.details.getRelated(projectId);
        const name = project && (describePlace(projectId, ApplicationState.currentProjectId) || project.name);
        const sectionTitle = project ? name || words.text('unreadableProject') : '';
        groups.push({ id: projectId, sectionTitle, elements: [items[index]!] });
      }
    }
    return groups;
  }

  openSelection(): void {
    this.isOpenSelection = true;
    this.subscriptions.onShow();
  }

  closeSelection = this.subscriptions.onHide;
  onShowMore = this.list.showMore;

  /** Starts over, for another place. */
  restart = (): void => void this.list.restart();

  /** Reads the tasks anew. Those that are shown stay until the others arrive. */
  updateList(): void {
    void this.list.reload();
  }

  changeSettings(changes: Partial<TaskListSettings>): void {
    const { settings } = this.params;
    if (isEqual({ ...settings, ...changes }, settings)) return;
    Object.assign(settings, changes);
    this.updateList();
  }

  /** Also counts the tasks of a closed section. */
  async countTasks(): Promise<number> {
    const path = await this.params.getAncestry();
    return path ? this.ask((selection) => selection.countTasks(path)) : 0;
  }

  onSelectCheckBox = (id: string, isSelected: boolean): void => {
    const others = [...this.selectedIds].filter((other) => other !== id);
    this.select(isSelected ? [...others, id] : others);
  };

  selectAllArchiveItems(): void {
    this.select(EntityUtils.getEntityIds(this.tasks.filter(EntityUtils.isArchived)));
  }

  unSelectAllArchiveItems(): void {
    this.select([]);
  }

  onAction = async (kind: TaskActionKind, id: string): Promise<void> => {
    const task = this.tasks.find((each) => each.id === id);
    if (task) await TaskActions[kind]([task]);
  };

  /** Computed apart from `showedTasks`, so that a tick does not check the rights of all tasks again. */
  private get baseItems() {
    return this.tasks.map((task) => ({ ...makeTaskListItem(task, this.details), place: this.listPartNames(task) }));
  }

  /** At the start, the tree of projects may come after the tasks. */
  private listPartNames({ projectId }: Task): string[] | undefined {
    if (this.isGrouped || projectId === this.listedId) return undefined;
    const names = listPlaceNames(projectId, this.listedId);
    if (names.length) return names;
    const name = this.details.getRelated(projectId)?.name;
    return name ? [name] : undefined;
  }

  private async read(page: Page): Promise<Task[]> {
    const isNewest = page.offset ? undefined : this.starts.next();
    if (isNewest) await awaitRights();
    const path = await this.params.getAncestry();
    if (!path) return [];
    this.listedId = PathUtils.getLastIdByType(path, ObjectType.PROJECT);
    const timer = makeTimeLogger(`${this.name}-task-selection`);
    const readFirst = async (selection: BaseTaskSelection) => {
      // The list has started over meanwhile, and discards this answer.
      if (!isNewest?.()) return [];
      this.selection = selection;
      return selection.getTasks(path, page);
    };
    const tasks = await (isNewest ? this.ask(readFirst) : this.selection.getTasks(path, page));
    reportTime(timer, 'task-selection', 'loadItems');
    return tasks;
  }

  /** If the server fails, a phone searches its copy instead, until the next refresh. */
  private async ask<Answer>(question: (selection: BaseTaskSelection) => Promise<Answer>): Promise<Answer> {
    const selection = await this.chooseSelection();
    try {
      return await question(selection);
    } catch (failure) {
      if (selection === this.params.offline || isFinal(failure) || !hasCopy()) throw failure;
      return question(this.params.offline);
    }
  }

  /** The phone's copy lacks most of the fields by which the server searches and filters. */
  private async chooseSelection(): Promise<BaseTaskSelection> {
    const readsCopy = OnlineUtils.isNativeOffline() || (await hasUnsentChangesOf(ObjectType.TASK));
    return readsCopy ? this.params.offline : this.params.online;
  }

  /** Whether the change of a task can bring it among those that are shown: by the filters, the search or the order. */
  private get mayComeIn(): boolean {
    const { filters, searchValue, sort } = this.params.settings;
    return filters.length > 0 || Boolean(searchValue) || Boolean(sort && sort.field !== 'createdDate');
  }

  private isShown(id: string): boolean {
    return this.tasks.some((task) => task.id === id);
  }

  /** Without a path, what has changed may belong to any task. */
  private isAboutShown(path: string | undefined): boolean {
    return (
      !path ||
      Object.values(PathUtils.parsePathByTypes(path))
        .flat()
        .some((id) => this.isShown(id))
    );
  }

  private select(ids: readonly string[]): void {
    this.selectedIds = new Set(ids);
  }

  private forget(): void {
    this.isOpenSelection = false;
    this.selectedIds = new Set();
    this.details.forget();
  }
}
