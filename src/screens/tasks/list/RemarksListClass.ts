import { oneAtATime } from '~/kernel/async/oneAtATime';
import { followEvents } from '~/kernel/base/followEvents';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { onNewDay } from '~/kernel/dates/onNewDay';
import { latestOnly } from '~/kernel/values/latestOnly';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import type { Filter } from '~/data/core/specification/FilterProcessor';
import { Acl } from '~/access/Acl';
import { AppStore } from '~/offline-store/store/AppStore';
import type { Elements } from '~/page-framework/dom/dom';
import type { ListTabParams } from '~/page-framework/project/ListTabParams';
import { ProjectListTabClass } from '~/page-framework/project/ProjectListTabClass';
import type { TabRow } from '~/page-framework/project/ListTabParams';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import { FlowFontClass } from '~/page-framework/widgets/FlowFontClass';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { RemarksFiltersEvents } from '~/vocabulary/events/pages/RemarksFiltersEvents';
import { RIGHTS_EVENTS } from '~/vocabulary/events/RIGHTS_EVENTS';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { PolicyType } from '~/vocabulary/PolicyType';
import { TaskState } from '~/vocabulary/TaskState';
import { ProjectCounts } from '../../projects/works/ProjectCounts';
import { DefaultTaskFilters } from '../filters/DefaultTaskFilters';
import { RemarksFiltersClass } from '../filters/RemarksFiltersClass';
import { TaskFiltersStore } from '../filters/TaskFiltersStore';
import { makeReportFilters } from './makeReportFilters';
import { TaskListDocument } from './TaskListDocument';
import type { TaskListViewModel } from './TaskListViewModel';
import { RemarksGroupingSelect, RemarksSortSelect } from './taskListSelects';

export interface RemarksListParams extends ListTabParams {
  /** False hides the line of filters. */
  showPopupFilters?: boolean;
  /** False leaves out the button that has a document made of the tasks. */
  showReportBlock?: boolean;
  /** False leaves the user's stored filters out. */
  useFilters?: boolean;
  /** The list has conditions of its own, so the counts of its whole place do not hold for it. */
  isPartOfPlace?: boolean;
}

/** Empty until the tasks of the place are counted. */
type Count = number | '';

interface Scope {
  openedCount: Count;
  completedCount: Count;
  verifiedCount: Count;
  /** Until the counting ends, the counts are those of the former search or filters. */
  isCounting: boolean;
  showSortButton: boolean;
}

const NOT_COUNTED = { openedCount: '', completedCount: '', verifiedCount: '' } as const;
const STATES = [TaskState.OPENED, TaskState.COMPLETED, TaskState.VERIFIED];
const COUNT_FONT = { min: 0, max: 5, maxFont: 18, minFont: 10 };

const COUNTED_EVENTS = [
  ...[ProjectTaskEvents.onCreated, ProjectTaskEvents.onDeleted, ProjectTaskEvents.onUpdated],
  ...[ProjectEntriesEvents.onProjectUpdated, ProjectEntriesEvents.onPlanUpdated],
  ...[ProjectEntriesEvents.onFolderUpdated, ProjectEntriesEvents.beforeRemove],
  ...[UserEntriesEvents.onUserUpdated, AppStoreModeEvents.onSet, OnlineCheckEvents.changed],
  ...RIGHTS_EVENTS,
];

/**
 * The block of a page that lists tasks: counters that open the sections, filters, search and order above the newer
 * list.
 */
export class RemarksListClass extends ProjectListTabClass<TreeItem, TabRow, RemarksListParams, Scope> {
  private readonly openStates = new Set<TaskState>([TaskState.OPENED]);
  private readonly filters = new RemarksFiltersClass();
  private readonly sortSelect = new RemarksSortSelect((sort) => this.viewModel?.setSortOptions(sort));
  private readonly groupingSelect = new RemarksGroupingSelect((mode) => this.viewModel?.setGroupingMode(mode));
  private readonly sizers = STATES.map((state) => new FlowFontClass(state));
  private readonly document = new TaskListDocument({
    getTasks: () => this.viewModel?.tasks ?? [],
    getProjectId: () => this.getProjectToLoadId(),
    getFilters: () => makeReportFilters(this.listedFilters, this.getShownTaskTypes(), this.getSearchValue()),
  });
  /** What the list was last given. The filters may have changed since. */
  private listedFilters: readonly Filter[] = [];
  private readonly places = latestOnly();
  /** Turns false when the user opens another place, hides the list or logs out. */
  private isSamePlace = () => false;
  private endNewerList?: Release;
  /** The place whose tasks the counters count. */
  private countedId?: string | null;
  /** Counting may read thousands of tasks, and events come in bursts. */
  private readonly countTasks = oneAtATime(() => this.updateCounts());

  constructor(private readonly viewModel?: TaskListViewModel) {
    super();
    this.filters.init();
  }

  override defineParams(params: RemarksListParams): RemarksListParams {
    return {
      overflow: true,
      loadsItself: true,
      isListEnabled: false,
      controlPanel: false,
      ...params,
      onLoaded: (parent, items) => {
        params.onLoaded?.(parent, items);
        void this.countTasks();
      },
    };
  }

  override defineScope(): void {
    this.scope = { ...NOT_COUNTED, isCounting: false, showSortButton: true };
  }

  override prepareContent(content: Elements): Elements {
    this.endNewerList?.();
    const prepared = super.prepareContent(content);
    this.filters.prepareContent(content.find('.remarks-filters'));
    if (this.params.showPopupFilters === false) this.filters.hide();
    if (this.params.showReportBlock === false) TaskListDocument.removeButtons(content);
    else this.document.prepareContent(content);
    this.sortSelect.prepareContent(content.find('.select-sort-type'));
    this.groupingSelect.prepareContent(content.find('.select-grouping-type'));
    for (const [index, state] of STATES.entries()) {
      this.sizers[index]!.setOptions(content.find(`.state-${state} .count-indicator`), COUNT_FONT);
    }
    this.markOpenStates();
    this.endNewerList = this.viewModel?.initList(content.find('.remarks-list')[0]!);
    return prepared;
  }

  override onShow(): void {
    super.onShow();
    this.document.update();
    this.sortSelect.onShow();
    this.groupingSelect.onShow();
  }

  override onHide(): void {
    super.onHide();
    this.places.drop();
    this.viewModel?.onHide();
  }

  /** Also runs when the page is shown. */
  override onRouteChanged(): void {
    this.isSamePlace = this.places.next();
    // Another place resets the search, which counts the tasks at once.
    const id = this.getProjectToLoadId();
    // A part of the same project may be another sheet or object by now.
    if (this.params.isPartOfPlace || id !== this.countedId) Object.assign(this.scope, NOT_COUNTED);
    this.countedId = id;
    this.setLoadId(id);
    super.onRouteChanged();
    void this.openPlace();
  }

  override onSearchStart(): void {
    TaskFiltersStore.clearIncludes();
  }

  override onSearchDone(): void {
    this.search();
  }

  override onSearchReset(): void {
    this.search();
  }

  override onSearchClear(): void {
    this.search();
  }

  override onContentClick(element: Elements): boolean {
    const action = element.closest('.remark-group-link').attr('data-action');
    const state = STATES.find((each) => each === action);
    if (!state) return false;
    if (!this.isStateVisible(state)) this.openSection(state);
    // One section always stays open.
    else if (this.openStates.size > 1) {
      this.openStates.delete(state);
      this.openList?.onCloseSelection(state);
      this.markOpenStates();
    }
    return true;
  }

  openSection(state: TaskState): void {
    if (this.isStateVisible(state)) return;
    this.openStates.add(state);
    this.openList?.onOpenSelection(state);
    this.markOpenStates();
  }

  getShownTaskTypes(): TaskState[] {
    return STATES.filter((state) => this.isStateVisible(state));
  }

  isStateVisible(state: TaskState): boolean {
    return this.openStates.has(state);
  }

  override canCreateNewItem(): boolean {
    return Acl.hasAccessByEntity(PolicyType.task_create);
  }

  override canRemoveAndRestore(task?: TabRow, isOwn?: boolean): boolean {
    return Acl.hasAccessByEntity(PolicyType.task_delete, task, { isOwn });
  }

  protected override subscribe(): Release[] {
    return [
      this.filters.enable(),
      followEvents([...COUNTED_EVENTS, onNewDay], () => this.reloadList()),
      onEvents(OnlineCheckEvents.changed, () => this.document.update()),
      onEvents(RemarksFiltersEvents.onChanged, () => {
        this.applyFilters();
        void this.countTasks();
      }),
    ];
  }

  protected override forgetUser(): void {
    super.forgetUser();
    this.document.forgetUser();
    this.places.drop();
    Object.assign(this.scope, NOT_COUNTED);
  }

  /**
   * While the filters are read, the list is closed. `openPlace` then opens the sections that are chosen by that time.
   */
  private get openList(): TaskListViewModel | undefined {
    return this.viewModel?.selectionsToShow.length ? this.viewModel : undefined;
  }

  /** Shows the tasks of the current place, with the filters that the user has there. */
  private async openPlace(): Promise<void> {
    const { isSamePlace } = this;
    // Reading the filters may take long, and the tasks of the former place would stand under the name of this one.
    this.viewModel?.onHide();
    await DefaultTaskFilters.fill();
    if (!isSamePlace() || !this.shown) return;
    this.applyFilters();
    this.viewModel?.setSearchValue(this.getSearchValue());
    this.viewModel?.setSortOptions(this.sortSelect.getSort());
    this.viewModel?.setGroupingMode(this.groupingSelect.getMode());
    this.viewModel?.onShow(this.getShownTaskTypes());
  }

  private search(): void {
    this.viewModel?.setSearchValue(this.getSearchValue());
    void this.countTasks();
  }

  private applyFilters(): Filter[] {
    const values: Record<string, unknown> = {};
    if (this.params.useFilters !== false) {
      this.filters.fullRead();
      TaskFiltersStore.processFiltersValues(values);
    }
    const filters = Object.entries(values).map(([key, value]) => ({ key, value }));
    this.listedFilters = filters;
    this.viewModel?.setFilters(filters);
    return filters;
  }

  private async updateCounts(): Promise<void> {
    const { isSamePlace } = this;
    this.scope.isCounting = true;
    await DefaultTaskFilters.fill();
    if (!isSamePlace() || !this.shown) return;
    const filters = this.applyFilters();
    try {
      const counts = await this.readCounts(filters.length > 0);
      if (!counts || !isSamePlace()) return;
      this.scope.openedCount = counts.opened;
      this.scope.completedCount = counts.completed;
      this.scope.verifiedCount = counts.verified;
      this.scope.isCounting = false;
      this.markOpenStates();
      for (const sizer of this.sizers) sizer.updateFontSize();
    } catch (failure) {
      showLostConnection('the tasks of a list could not be counted', failure);
    }
  }

  /** Resolves with undefined after a failure that has been shown. */
  private async readCounts(isFiltered: boolean): Promise<Record<TaskState, number> | undefined> {
    const id = this.getLoadId();
    if (id && !this.params.isPartOfPlace && !isFiltered && !this.getSearchValue() && AppStore.isMainMode()) {
      await ProjectCounts.update([{ id }]);
      const known = ProjectCounts.get(id);
      return known.isCounted ? known : undefined;
    }
    const counts = await this.viewModel?.getTasksCountByType();
    const count = (state: TaskState) => counts?.get(state) ?? 0;
    return { opened: count('opened'), completed: count('completed'), verified: count('verified') };
  }

  private markOpenStates(): void {
    const { openedCount: opened, completedCount: completed, verifiedCount: verified } = this.scope;
    const counts = { opened, completed, verified };
    for (const state of STATES) {
      const isOpen = this.isStateVisible(state);
      this.content?.find('.item-remarks').toggleClass(`show-${state}`, isOpen);
      this.content?.find(`.state-${state}`).attr('aria-pressed', String(isOpen));
    }
    const count = this.getShownTaskTypes().reduce((sum, state) => sum + Number(counts[state]), 0);
    // Most lists are long enough to be sorted: the lines stay where they are when the counts arrive.
    this.scope.showSortButton = opened === '' || count > 1;
  }
}
