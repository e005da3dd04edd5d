import { reaction } from 'mobx';
import { Broadcast } from '~/kernel/base/Broadcast';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import { AppConfig } from '~/kernel/config/AppConfig';
import { notify } from '~/kernel/ports/notify';
import { debounce } from '~/kernel/values/debounce';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import { onRightsChanged } from '~/access/onRightsChanged';
import type { Project } from '~/entities/project/Project';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { AppStore } from '~/offline-store/store/AppStore';
import type { Elements } from '~/page-framework/dom/dom';
import type { ListTabParams } from '~/page-framework/project/ListTabParams';
import { ProjectItemMenuOptions } from '~/page-framework/project/ProjectItemMenuOptions';
import { ProjectListTabClass } from '~/page-framework/project/ProjectListTabClass';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import type { ContextMenuAction } from '~/page-framework/widgets/ContextMenuClass';
import { ProjectEntriesEvents } from '~/vocabulary/events/ProjectEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import { ProjectsMoveViewModel } from '../move/ProjectsMoveViewModel';
import type { AttributeFilters } from './filterByAttributes';
import { makeProjectRow, type ProjectRow } from './makeProjectRow';
import { LevelCounts, ProjectCounts } from './ProjectCounts';
import type { ProjectListViewModel } from './ProjectListViewModel';
import { type ImportScope, ScheduleImport } from './ScheduleImport';
import { WorkActions } from './WorkActions';
import { WORKS_EVENTS } from './WORKS_EVENTS';
import { worksInfoMixin, type WorksInfoScope } from './worksInfoMixin';

export interface WorksListParams extends ListTabParams<Project, ProjectRow> {
  /** Has the row of the open level above the list. */
  showCurrentWorkInfo?: boolean;
}

interface Scope extends WorksInfoScope, ImportScope {
  useAttributes: boolean;
  loading: boolean;
}

/** A list of projects with its buttons. With a view model it hosts the newer list, and its own rows stay empty. */
export class ProjectWorksListClass extends ProjectListTabClass<Project, ProjectRow, WorksListParams, Scope> {
  static override readonly loadsItself: boolean = true;

  protected readonly reloadSoon = debounce(() => this.shown && this.reloadList());
  private readonly moveViewModel = new ProjectsMoveViewModel();
  private scheduleImport?: ScheduleImport;

  constructor(private readonly viewModel?: ProjectListViewModel) {
    super();
  }

  override defineParams(params: WorksListParams): WorksListParams {
    return {
      overflow: true,
      contextMenu: true,
      removeItem: true,
      types: { [ObjectType.PROJECT]: true },
      sort: ProjectsCollection.SORT.startDate,
      onRequestRestore: WorkActions.restore,
      onRequestErase: WorkActions.erase,
      ...params,
      onLoaded: (parent, projects) => {
        this.showLoaded(parent, projects);
        params.onLoaded?.(parent, projects);
      },
    };
  }

  override defineScope(): void {
    const info = worksInfoMixin.define(Boolean(this.params.showCurrentWorkInfo));
    this.scope = { ...info, useAttributes: false, loading: true, importTitle: '', importProgress: 0 };
  }

  override defineTab(): void {
    this.scheduleImport = new ScheduleImport(this.scope);
    (this.viewModel ?? this.moveViewModel).install();
    const { onRootProjectsUpdated, beforeRemove } = ProjectEntriesEvents;
    Broadcast.on([...WORKS_EVENTS, onRootProjectsUpdated, beforeRemove], () => this.reloadSoon());
    onRightsChanged(this.reloadSoon);
    // The frame has failed together with the newer list, and comes back with it.
    reaction(
      () => this.viewModel?.hasFailed,
      (hasFailed) => hasFailed || this.reloadSoon(),
    );
    this.list.onShowMore((rows) => this.countRows(rows));
  }

  override prepareContent(content: Elements): Elements {
    worksInfoMixin.prepareContent(this.scope, content);
    this.scheduleImport?.prepareContent(content);
    void this.drawNewerList(content.find('.project-works-list')[0]);
    return super.prepareContent(content);
  }

  override onShow(): void {
    super.onShow();
    this.scope.useAttributes = Boolean(AppConfig.features.projectAttributes);
    this.viewModel?.onShow();
  }

  override onHide(): void {
    super.onHide();
    this.moveViewModel.onCloseDialog();
    this.viewModel?.onHide();
  }

  override onRouteChanged(): void {
    super.onRouteChanged();
    // Before the load, so that the other buttons don't move aside under the pointer.
    this.scheduleImport?.updateButton(ProjectsCollection.getItemById(ApplicationState.currentProjectId) as TreeItem);
    this.showLevelCounts();
  }

  setFilters(filters: AttributeFilters): void {
    this.viewModel?.setFilters(filters);
  }

  override createScopeItem(project: Project): ProjectRow {
    return makeProjectRow(project);
  }

  override isItemsEqual(): boolean {
    return false;
  }

  override updateScopeItem(row: ProjectRow, project: Project): void {
    Object.assign(row, makeProjectRow(project));
  }

  override onLoadStart(): void {
    this.scope.loading = true;
  }

  override onLoadEnd(): void {
    this.scope.loading = false;
  }

  override canCreateNewItem(): boolean {
    return Acl.hasAccessByEntity(PolicyType.project_create);
  }

  override canRemoveAndRestore(row?: ProjectRow, isOwn?: boolean): boolean {
    return Acl.hasAccessByEntity(PolicyType.project_delete, row, { isOwn });
  }

  override getContextMenuOptions(
    row: ProjectRow,
    element: Elements,
    rowElement: Elements,
    isOwn: boolean,
  ): ContextMenuAction[] {
    const usual = super.getContextMenuOptions(row, element, rowElement, isOwn);
    if (!AppStore.isMainMode() || !Acl.hasAccessByPersonalPermission(PolicyType.ancestry_update)) return usual;
    return [
      ProjectItemMenuOptions.getMoveOption(() => this.moveViewModel.showMoveDialog(element[0]!, [row])),
      ...usual,
    ];
  }

  override onContentClick(element: Elements): void {
    if (!element.hasClass('add-new-project')) return;
    if (this.canCreateNewItem()) this.showNewItemPopup('addNewProject');
    else notify('error', 'project.access.no-create');
  }

  override onAddNewItem(name: string): void {
    if (name.trim()) void this.projectController.createItem(name);
    else notify('error', 'project.name-not-correct');
  }

  private showLoaded(parent: TreeItem | undefined, projects: Project[]): void {
    this.scheduleImport?.updateButton(parent);
    if (parent) void LevelCounts.update([parent]).then(() => this.showLevelCounts());
    if (this.viewModel) return;
    this.updateScopeItems(projects);
    void this.countRows(this.getList().getScope().items);
  }

  private showLevelCounts(): void {
    worksInfoMixin.updateInfo(this.scope, LevelCounts.get(ApplicationState.currentProjectId ?? undefined));
  }

  private async countRows(rows: readonly ProjectRow[]): Promise<void> {
    await ProjectCounts.update(rows.map(({ id }) => ({ id })));
    this.list.walkInScopeItems((row) => Object.assign(row, ProjectCounts.get(row.id)));
  }

  private async drawNewerList(element?: HTMLElement): Promise<void> {
    if (!element || !this.viewModel) return;
    try {
      const { drawProjectList } = await import('./drawProjectList');
      drawProjectList(element, this.viewModel);
    } catch (failure) {
      CommonLogger.error('the list of works could not be drawn', failure);
      notify('error', 'system.checkServConn');
    }
  }
}
