import { action, computed, makeObservable, observable, observableRef, reaction, runInAction } from 'mobx';
import { Broadcast } from '~/kernel/base/Broadcast';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import { notify } from '~/kernel/ports/notify';
import { debounce } from '~/kernel/values/debounce';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/PathUtils';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { OnlineUtils } from '~/server/session/OnlineUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/EntityUtils';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import { onRightsChanged } from '~/access/onRightsChanged';
import type { Project } from '~/entities/project/Project';
import { AppStore } from '~/offline-store/store/AppStore';
import { Navigation } from '~/page-framework/pages/Navigation';
import { awaitRights } from '~/page-framework/project/awaitRights';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { AppStoreModEvents } from '~/vocabulary/events/AppStoreModeEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/ProjectEntriesEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import { SortOrder } from '~/vocabulary/SortOrder';
import { ProjectsMoveViewModel } from '../move/ProjectsMoveViewModel';
import { type AttributeFilters, filterByAttributes } from './filterByAttributes';
import { ProjectCounts } from './ProjectCounts';
import { ProjectsOfflineSelection } from './ProjectsOfflineSelection';
import { WorkActions } from './WorkActions';
import { type WorkAction, WorkRow } from './WorkRow';
import { WORKS_EVENTS } from './WORKS_EVENTS';
import { WorksReader } from './WorksReader';
import { type WorkActionKind, WorksRights } from './WorksRights';

const query = () => DomainContextProvider.queryByType(ObjectType.PROJECT);

function selectChildren(project: Project) {
  const path = PathUtils.getEntityPath(project);
  if (OnlineUtils.isNativeOffline()) return new ProjectsOfflineSelection(query(), path);
  return query()
    .getSelectionByAncestry(path)
    .sort({ field: 'name', order: SortOrder.ASCENDING })
    .withNumericOrdering(true);
}

/** The works of the current project, page by page, and the user's selection among them. */
export class ProjectListViewModel {
  projects: readonly WorkRow[] = [];
  /** In the order of selection. */
  allSelectedItems: readonly Project[] = [];
  filters: AttributeFilters = {};
  isRestoreMode = AppStore.isRestoreMode();
  isLoading = true;
  /** An empty list then says nothing about the project. */
  hasFailed = false;
  /** Flips when the list is to begin at its top again. */
  resetScrollSwitch = false;
  private isShown = false;
  private sourceProjects = new Map<string, Project>();
  private rights = new WorksRights();
  private reader?: WorksReader;
  /** Settles when the newest load is over. */
  private loading: Promise<void> = Promise.resolve();
  private readonly loads = latestOnly();
  /** A late answer leaves a selection alone that has been begun since. */
  private readonly selections = latestOnly();
  /** A burst of events makes one reload. */
  private readonly reloadSoon = debounce(() => this.updateProjectsList(false));

  constructor(private readonly projectsMoveViewModel = new ProjectsMoveViewModel()) {
    makeObservable<this, 'show' | 'drop' | 'updateRows' | 'onSelectItem' | 'rights'>(this, {
      projects: observableRef,
      allSelectedItems: observableRef,
      filters: observableRef,
      rights: observableRef,
      isRestoreMode: observable,
      isLoading: observable,
      hasFailed: observable,
      resetScrollSwitch: observable,
      selectedItemsCount: computed,
      selectedListActions: computed,
      setFilters: action,
      clearSelected: action,
      onSelectItem: action,
      show: action,
      drop: action,
      restart: action,
      updateRows: action,
    });
  }

  get selectedItemsCount(): number {
    return this.allSelectedItems.length;
  }

  get selectedListActions(): WorkAction[] {
    return this.getAvailableActions(this.allSelectedItems);
  }

  install(bus = Broadcast): void {
    this.projectsMoveViewModel.install(bus);
    bus.on([...WORKS_EVENTS, OnlineCheckEvents.online], () => this.reloadSoon());
    onRightsChanged(this.reloadSoon, bus);
    bus.on(ProjectEntriesEvents.beforeRemove, (removed) => this.drop(removed));
    bus.on([AppStoreModEvents.onModeSet, PurgeCacheEvents.onBeforePurge], () => this.restart());
    reaction(
      () => ApplicationState.currentProjectId,
      // Without a project the page is on its way out, and keeps its looks.
      (id) => id && this.restart(),
    );
    // Some rights are those of the current project, which may be known later than its works.
    reaction(
      () => ApplicationState.currentProject,
      () => this.updateRows(),
    );
  }

  onShow(): void {
    this.isShown = true;
    this.restart();
  }

  onHide(): void {
    this.isShown = false;
    this.restart();
  }

  /** Nothing of what is shown holds any longer. */
  restart(): void {
    this.isRestoreMode = AppStore.isRestoreMode();
    this.clearSelected();
    this.show([], []);
    this.updateProjectsList();
  }

  setFilters(filters: AttributeFilters): void {
    this.filters = filters;
    this.updateProjectsList();
  }

  clearSelected(): void {
    this.selections.drop();
    this.allSelectedItems = [];
    for (const row of this.projects) row.isSelected = false;
    this.resetScrollSwitch = !this.resetScrollSwitch;
    this.projectsMoveViewModel.onCloseDialog();
  }

  hasMore = (): boolean => Boolean(this.reader?.hasNext());

  onShowMore = async (): Promise<void> => {
    await this.loading;
    const { reader, loading } = this;
    if (!reader?.hasNext()) return;
    try {
      const works = await reader.read();
      if (loading !== this.loading) return await this.onShowMore();
      this.show([...this.sourceProjects.values(), ...works], works);
    } catch (failure) {
      RequestUtils.showRequestError(failure);
    }
  };

  onItemClick = (id: string): void => {
    const work = this.sourceProjects.get(id);
    if (!work) return;
    if (this.selectedItemsCount) {
      if (this.rights.canSelect(work)) this.onSelectItem(work, !this.allSelectedItems.some((each) => each.id === id));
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

  /** Acts on one row, or without an id on the selection. The anchor is what the move dialog opens at. */
  async onAction(kind: WorkActionKind, anchor: HTMLElement | null, id?: string): Promise<void> {
    const works = id ? [this.sourceProjects.get(id) ?? []].flat() : this.allSelectedItems;
    if (!works.length) return;
    const isSameSelection = this.selections.next();
    const isDone = await (kind === 'move'
      ? this.projectsMoveViewModel.showMoveDialog(anchor, works)
      : WorkActions[kind](works));
    if (isDone && !id && isSameSelection()) this.clearSelected();
  }

  private getAvailableActions(works: readonly Project[]): WorkAction[] {
    return this.rights.getOffered(works).map((kind) => ({ kind, disabled: !this.rights.can(kind, works) }));
  }

  private onSelectItem(work: Project, isSelected: boolean): void {
    const others = this.allSelectedItems.filter(({ id }) => id !== work.id);
    this.allSelectedItems = isSelected ? [...others, work] : others;
    const row = this.projects.find(({ id }) => id === work.id);
    if (row) row.isSelected = isSelected;
  }

  /** Without the indicator the rows stay, and as many are read as have been. */
  private updateProjectsList(showLoading = true): void {
    this.reloadSoon.stop();
    if (showLoading) {
      this.isLoading = true;
      this.reader = undefined;
    }
    this.loading = this.load(this.loads.next());
  }

  private async load(isNewest: () => boolean): Promise<void> {
    const id = ApplicationState.currentProjectId;
    if (!this.isShown || !id) return;
    try {
      await awaitRights();
      const project = await query().getById(id);
      const reader =
        project && new WorksReader(selectChildren(project), (page) => filterByAttributes(page, this.filters));
      const [works = [], rights] = await Promise.all([
        reader?.read(this.reader?.readCount),
        project && WorksRights.of(project),
      ]);
      if (!isNewest()) return;
      runInAction(() => {
        this.isLoading = this.hasFailed = false;
        this.reader = reader;
        this.rights = rights ?? new WorksRights();
        this.show(works, works);
      });
    } catch (failure) {
      CommonLogger.error('the works could not be loaded', failure);
      if (!isNewest()) return;
      RequestUtils.showRequestError(failure);
      runInAction(() => Object.assign(this, { isLoading: false, hasFailed: true }));
    }
  }

  private show(works: readonly Project[], toCount: readonly Project[]): void {
    const rows = new Map(this.projects.map((row) => [row.id, row]));
    this.sourceProjects = new Map(works.map((work) => [work.id, work]));
    this.projects = Array.from(this.sourceProjects.keys(), (id) => rows.get(id) ?? new WorkRow(id));
    // What has left the list must not be acted on unseen.
    this.allSelectedItems = this.allSelectedItems.flatMap(({ id }) => this.sourceProjects.get(id) ?? []);
    this.updateRows();
    if (toCount.length) void ProjectCounts.update(toCount).then(() => this.updateRows());
  }

  private drop(removed: Readonly<Record<string, unknown>> = {}): void {
    const kept = [...this.sourceProjects.values()].filter(({ id }) => !removed[id]);
    if (kept.length === this.sourceProjects.size) return;
    this.show(kept, []);
    // The later pages have moved up.
    this.reloadSoon();
  }

  private updateRows(): void {
    const selected = new Set(EntityUtils.getEntityIds(this.allSelectedItems));
    for (const row of this.projects) {
      const work = this.sourceProjects.get(row.id)!;
      const { isCounted, ...counts } = ProjectCounts.get(row.id);
      Object.assign(row, counts, {
        name: work.name ?? '',
        actions: this.getAvailableActions([work]),
        isRemoved: Boolean(work.isRemoved),
        isArchived: EntityUtils.isArchived(work),
        canSelect: this.rights.canSelect(work),
        isSelected: selected.has(row.id),
        isExtraInfoLoaded: isCounted,
      } satisfies Partial<WorkRow>);
    }
  }
}
