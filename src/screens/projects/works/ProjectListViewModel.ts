import { action, computed, makeObservable, observable, observableRef, reaction } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { whileShown } from '~/kernel/base/whileShown';
import { notify } from '~/kernel/ports/notify';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import type { Project } from '~/entities/project/Project';
import { AppStore } from '~/offline-store/store/AppStore';
import { Navigation } from '~/page-framework/pages/Navigation';
import { nameApart } from '~/page-framework/project/nameApart';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { loadScreen } from '~/components/root/loadScreen';
import { pagedList } from '~/components/lists/pagedList';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { PolicyType } from '~/vocabulary/PolicyType';
import { ProjectsMoveViewModel } from '../move/ProjectsMoveViewModel';
import { type AttributeFilters, filterByAttributes } from './filterByAttributes';
import { ProjectCounts } from './ProjectCounts';
import { WorkActions } from './WorkActions';
import type { WorkAction, WorkRow } from './WorkRow';
import { WORKS_EVENTS } from './WORKS_EVENTS';
import { WorksReader } from './WorksReader';
import { type WorkActionKind, WorksRights } from './WorksRights';

/** The works of the current project, page by page, and the user's selection among them. */
export class ProjectListViewModel {
  filters: AttributeFilters = {};
  isRestoreMode = AppStore.isRestoreMode();
  /** Flips when the view should scroll to the top. */
  resetScrollSwitch = false;
  /** In the order of selection. */
  private selectedIds: readonly string[] = [];
  private rights = new WorksRights();
  private reader = new WorksReader(null);
  /** Replaced with each new selection: an action that ends late must not clear one that the user has begun since. */
  private selection = {};

  private readonly list = pagedList<Project>({
    read: (page) => this.reader.read(page),
    filter: (works) => filterByAttributes(works, this.filters),
    events: WORKS_EVENTS,
    onLoaded: (works) => {
      this.rights = this.reader.rights;
      this.selectedIds = EntityUtils.getEntityIds(this.allSelectedItems);
      if (works.length) void ProjectCounts.update(works);
    },
  });

  private readonly subscriptions = whileShown((): Release[] => [
    this.list.open(),
    onEvents([AppStoreModeEvents.onSet, PurgeCacheEvents.onBeforePurge], () => this.restart()),
    onEvents(ProjectEntriesEvents.beforeRemove, (removed) => this.list.remove(({ id }) => Boolean(removed[id]))),
    // The id is null while the page slides out, and the rows should stay until it is gone.
    reaction(
      () => ApplicationState.currentProjectId,
      (id) => id && this.restart(),
    ),
    () => this.clearSelected(),
  ]);

  constructor(private readonly projectsMoveViewModel = new ProjectsMoveViewModel()) {
    makeObservable<this, 'selectedIds' | 'rights' | 'sourceProjects' | 'baseRows' | 'onSelectItem'>(this, {
      filters: observableRef,
      isRestoreMode: observable,
      resetScrollSwitch: observable,
      selectedIds: observableRef,
      rights: observableRef,
      sourceProjects: computed,
      baseRows: computed,
      projects: computed,
      allSelectedItems: computed,
      selectedItemsCount: computed,
      selectedListActions: computed,
      restart: action,
      setFilters: action,
      clearSelected: action,
      onSelectItem: action,
    });
  }

  get projects(): WorkRow[] {
    const selected = new Set(EntityUtils.getEntityIds(this.allSelectedItems));
    return this.baseRows.map((row) => {
      const { isCounted, ...counts } = ProjectCounts.get(row.id);
      return { ...row, ...counts, isExtraInfoLoaded: isCounted, isSelected: selected.has(row.id) };
    });
  }

  get isLoading(): boolean {
    return this.list.isLoading;
  }

  get hasFailed(): boolean {
    return this.list.hasFailed;
  }

  /**
   * Leaves out works that are no longer listed, so that no action reaches what the user cannot see, and those that he
   * could not untick, such as one that a colleague has restored.
   */
  get allSelectedItems(): Project[] {
    const listed = this.selectedIds.flatMap((id) => this.sourceProjects.get(id) ?? []);
    return listed.filter((work) => this.rights.canSelect(work));
  }

  get selectedItemsCount(): number {
    return this.allSelectedItems.length;
  }

  get selectedListActions(): WorkAction[] {
    return this.getAvailableActions(this.allSelectedItems);
  }

  /** Draws the list into the element. */
  initList(element: HTMLElement): Release {
    return loadScreen(
      () => import('./drawProjectList'),
      ({ drawProjectList }) => drawProjectList(element, this),
    );
  }

  onShow(): void {
    this.restart();
    this.subscriptions.onShow();
  }

  onHide = this.subscriptions.onHide;
  hasMore = this.list.hasMore;
  onShowMore = this.list.showMore;

  /** Starts over, for the current project and store mode. */
  restart(): void {
    this.isRestoreMode = AppStore.isRestoreMode();
    this.reader = new WorksReader(ApplicationState.currentProjectId);
    this.clearSelected();
    void this.list.restart();
  }

  setFilters(filters: AttributeFilters): void {
    this.filters = filters;
    void this.list.reload();
  }

  clearSelected(): void {
    this.selection = {};
    this.selectedIds = [];
    this.resetScrollSwitch = !this.resetScrollSwitch;
    this.projectsMoveViewModel.onCloseDialog();
  }

  onItemClick = (id: string): void => {
    const work = this.sourceProjects.get(id);
    if (!work) return;
    if (this.selectedItemsCount) {
      if (this.rights.canSelect(work)) this.onSelectItem(work, !this.selectedIds.includes(id));
    } else if (Acl.hasAccessByEntity(PolicyType.project_read, work)) RouteCommander.setKey('pj', id);
    else notify('error', 'project.access.no-read');
  };

  onItemLongTap = (id: string): void => {
    const work = this.sourceProjects.get(id);
    if (work && this.rights.canSelect(work)) this.onSelectItem(work, true);
  };

  onSelectCheckBox = (id: string, isSelected: boolean): void => {
    const work = this.sourceProjects.get(id);
    if (work) this.onSelectItem(work, isSelected);
  };

  onDocumentsIconClick = (id: string): void => {
    const work = this.sourceProjects.get(id);
    if (work && Acl.hasAccessByEntity(PolicyType.page_dcd, work)) Navigation.switchPage('project-psd', { pj: id });
    else notify('error', 'project.psd.access.no-read');
  };

  /** Acts on one row, or without an id on the selection. The move dialog opens at `anchor`. */
  async onAction(kind: WorkActionKind, anchor: HTMLElement | null, id?: string): Promise<void> {
    const works = id ? [this.sourceProjects.get(id) ?? []].flat() : this.allSelectedItems;
    if (!works.length) return;
    const { selection } = this;
    const isDone = await (kind === 'move'
      ? this.projectsMoveViewModel.showMoveDialog(anchor, works)
      : WorkActions[kind](works, this.getNamed(works)));
    if (isDone && !id && selection === this.selection) this.clearSelected();
  }

  private get sourceProjects(): ReadonlyMap<string, Project> {
    return new Map(this.list.items.map((work) => [work.id, work]));
  }

  /**
   * Computed apart from `projects`, so that a new selection or new counts do not check the rights of all rows again.
   */
  private get baseRows() {
    return this.list.items.map((work) => ({
      id: work.id,
      name: nameApart(work, this.list.items),
      actions: this.getAvailableActions([work]),
      isRemoved: Boolean(work.isRemoved),
      isArchived: EntityUtils.isArchived(work),
      canSelect: this.rights.canSelect(work),
    }));
  }

  /** As the rows name them. */
  private getNamed(works: readonly Project[]): { name: string }[] {
    return works.map((work) => ({ name: nameApart(work, this.list.items) }));
  }

  private getAvailableActions(works: readonly Project[]): WorkAction[] {
    return this.rights.getOffered(works).map((kind) => ({ kind, disabled: !this.rights.can(kind, works) }));
  }

  private onSelectItem({ id }: Project, isSelected: boolean): void {
    const others = this.selectedIds.filter((other) => other !== id);
    this.selectedIds = isSelected ? [...others, id] : others;
  }
}
