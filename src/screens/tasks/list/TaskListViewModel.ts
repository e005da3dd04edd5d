import { action, computed, makeObservable, observable, observableRef } from 'mobx';
import { makeLogger } from '~/kernel/base/makeLogger';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { whileShown } from '~/kernel/base/whileShown';
import { notify } from '~/kernel/ports/notify';
import type { Filter } from '~/data/core/specification/FilterProcessor';
import type { Sort } from '~/data/core/specification/Sort';
import type { Task } from '~/entities/task/Task';
import { AppStore } from '~/offline-store/store/AppStore';
import { loadScreen } from '~/components/root/loadScreen';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
import type { TaskState } from '~/vocabulary/TaskState';
import type { TaskListSettings } from './BaseTaskSelection';
import type { TaskSections } from './createTaskSections';
import type { TaskListItem } from './makeTaskListItem';
import type { RemarksGroupType } from './RemarksGroupType';
import { type TaskActionKind, TaskActions } from './TaskActions';
import type { TaskSelectionPresenter } from './TaskSelectionPresenter';
import { words } from './words';

export interface RestoreModeOption {
  kind: TaskActionKind;
  disabled: boolean;
}

interface Options {
  onSelectItem: (taskId: string) => unknown;
}

const logger = makeLogger('task-list-view-model');

/** A task list: its open sections, and in the restore mode the actions on the ticked tasks. */
export class TaskListViewModel {
  isRestoreMode = AppStore.isRestoreMode();
  private isFiltered = false;
  /** In the order in which they were opened. */
  private shownSections: readonly TaskSelectionPresenter[] = [];

  private readonly subscriptions = whileShown((): Release[] => [
    onEvents(AppStoreModeEvents.onSet, () => this.restart()),
    () => this.closeAll(),
  ]);

  constructor(
    private readonly sections: TaskSections,
    private readonly options: Options,
  ) {
    makeObservable<this, 'isFiltered' | 'shownSections' | 'closeAll'>(this, {
      isRestoreMode: observable,
      isFiltered: observable,
      shownSections: observableRef,
      selectionsToShow: computed,
      showedTasks: computed,
      mayHideTasks: computed,
      restoreModeOptions: computed,
      isSelectAllArchivedTasks: computed,
      restart: action,
      setFilters: action,
      onOpenSelection: action,
      onCloseSelection: action,
      onSelectAll: action,
      closeAll: action,
    });
  }

  get selectionsToShow(): readonly TaskSelectionPresenter[] {
    return this.shownSections.toSorted((one, other) => other.priority - one.priority);
  }

  get showedTasks(): readonly TaskListItem[] {
    return this.shownSections.flatMap(({ showedTasks }) => showedTasks);
  }

  /** In the order of the screen. */
  get tasks(): readonly Task[] {
    return this.selectionsToShow.flatMap(({ tasks }) => tasks);
  }

  /** A section is empty, perhaps only because of filters that the user has set in another project. */
  get mayHideTasks(): boolean {
    return this.isFiltered && this.shownSections.some(({ isEmpty }) => isEmpty);
  }

  /** What the user may do with some of the shown tasks. Nothing can be done before one is ticked. */
  get restoreModeOptions(): readonly RestoreModeOption[] {
    if (!this.isRestoreMode) return [];
    const disabled = !this.selectedTasks.length;
    const isOffered = (kind: TaskActionKind) =>
      this.showedTasks.some(({ actions }) => actions.some((each) => each.kind === kind));
    return (['restore', 'erase'] as const).filter(isOffered).map((kind) => ({ kind, disabled }));
  }

  get isSelectAllArchivedTasks(): boolean {
    const archived = this.showedTasks.filter(({ isArchived }) => isArchived);
    return archived.length > 0 && archived.every(({ isSelected }) => isSelected);
  }

  /** Draws the list into the element. */
  initList(element: HTMLElement): Release {
    return loadScreen(
      () => import('./drawTaskList'),
      ({ drawTaskList }) => drawTaskList(element, this),
    );
  }

  /** Opens these sections for the current place. A list that is shown already starts over. */
  onShow(states: readonly TaskState[] = []): void {
    this.isRestoreMode = AppStore.isRestoreMode();
    this.subscriptions.onShow();
    for (const state of states) this.onOpenSelection(state);
  }

  onHide = this.subscriptions.onHide;

  /** Starts over, for the current place and store mode. */
  restart(): void {
    this.isRestoreMode = AppStore.isRestoreMode();
    for (const section of this.shownSections) {
      section.unSelectAllArchiveItems();
      section.restart();
    }
  }

  onOpenSelection(state: TaskState): void {
    const section = this.sections.get(state);
    if (!section) return logger.error(`task selection "${state}" not found`);
    if (this.shownSections.includes(section))
      return logger.error(`task selection "${state}" already in showed selection`);
    section.openSelection();
    this.shownSections = [...this.shownSections, section];
  }

  onCloseSelection(state: TaskState): void {
    const section = this.sections.get(state);
    if (!section || this.shownSections.length < 2) return logger.error(`Can't close task selection "${state}"`);
    this.shownSections = this.shownSections.filter((other) => other !== section);
    section.closeSelection();
  }

  onSelectItem = (taskId: string): void => void this.options.onSelectItem(taskId);

  setSortOptions(sort: Sort): void {
    this.changeSettings({ sort });
  }

  setGroupingMode(groupingMode: RemarksGroupType): void {
    this.changeSettings({ groupingMode });
  }

  setFilters(filters: readonly Filter[]): void {
    this.isFiltered = filters.length > 0;
    this.changeSettings({ filters });
  }

  setSearchValue(searchValue: string): void {
    this.changeSettings({ searchValue });
  }

  async getTasksCountByType(): Promise<Map<TaskState, number>> {
    const entries = [...this.sections].map(async ([state, section]): Promise<[TaskState, number]> => {
      return [state, await section.countTasks()];
    });
    return new Map(await Promise.all(entries));
  }

  onSelectAll = (isSelected: boolean): void => {
    for (const section of this.shownSections) {
      if (isSelected) section.selectAllArchiveItems();
      else section.unSelectAllArchiveItems();
    }
  };

  /** Acts on all ticked tasks. */
  async onAction(kind: TaskActionKind): Promise<void> {
    const tasks = this.selectedTasks;
    // Tasks on further pages stay in the archive, and no row tells of them. Who has ticked a single task means just
    // that one.
    const mayLeaveSome =
      kind === 'restore' &&
      tasks.length > 1 &&
      this.isSelectAllArchivedTasks &&
      this.shownSections.some((section) => section.showMoreButton);
    if (!(await TaskActions[kind](tasks))) return;
    // A tick that was set while the request ran stays.
    for (const { id } of tasks) this.unselect(id);
    if (mayLeaveSome) notify('info', words.key('othersStayArchived'));
  }

  private get selectedTasks(): readonly Task[] {
    return this.shownSections.flatMap(({ selectedTasks }) => selectedTasks);
  }

  private unselect(id: string): void {
    for (const section of this.shownSections) section.onSelectCheckBox(id, false);
  }

  private changeSettings(changes: Partial<TaskListSettings>): void {
    for (const section of this.sections.values()) section.changeSettings(changes);
  }

  private closeAll(): void {
    const open = this.shownSections;
    this.shownSections = [];
    for (const section of open) section.closeSelection();
  }
}
