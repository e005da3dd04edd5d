import { reaction } from 'mobx';
import { followEvents } from '~/kernel/base/followEvents';
import type { Release } from '~/kernel/base/Release';
import { AppConfig } from '~/kernel/config/AppConfig';
import { notify } from '~/kernel/ports/notify';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import type { Project } from '~/entities/project/Project';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { AppStore } from '~/offline-store/store/AppStore';
import type { Elements } from '~/page-framework/dom/dom';
import { askNameToSave } from '~/page-framework/project/askName';
import type { ListTabParams } from '~/page-framework/project/ListTabParams';
import { ProjectItemMenuOptions } from '~/page-framework/project/ProjectItemMenuOptions';
import { ProjectListTabClass } from '~/page-framework/project/ProjectListTabClass';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import type { ContextMenuAction } from '~/page-framework/widgets/ContextMenuClass';
import { DimmedButtons } from '~/page-framework/widgets/DimmedButtons';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import { ProjectRule } from '../../usage-tracking/ProjectRule';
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
  /** Shows the task counts of the current project in a row above the list. */
  showCurrentWorkInfo?: boolean;
}

interface Scope extends WorksInfoScope, ImportScope {
  useAttributes: boolean;
  loading: boolean;
}

/** A list of projects with its buttons. With a view model it hosts the newer list, and its own rows stay empty. */
export class ProjectWorksListClass extends ProjectListTabClass<Project, ProjectRow, WorksListParams, Scope> {
  private readonly moveViewModel = new ProjectsMoveViewModel();
  private scheduleImport?: ScheduleImport;
  private endNewerList?: Release;

  constructor(private readonly viewModel?: ProjectListViewModel) {
    super();
  }

  override defineParams(params: WorksListParams): WorksListParams {
    return {
      overflow: true,
      contextMenu: true,
      removeItem: true,
      loadsItself: Boolean(this.viewModel),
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
    this.list.onShowMore((rows) => this.countRows(rows));
  }

  override prepareContent(content: Elements): Elements {
    worksInfoMixin.prepareContent(this.scope, content);
    this.scheduleImport?.prepareContent(content);
    DimmedButtons.dimUnless(content.find('.add-new-project'), () => this.canCreateNewItem());
    DimmedButtons.dimUnless(content.find('.edit-list'), () => this.canRemoveAndRestore());
    this.endNewerList?.();
    this.endNewerList = this.viewModel?.initList(content.find('.project-works-list')[0]!);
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
    // Without waiting for the load: a button that appears late would shift the others under the pointer.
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
    Object.assign(row, this.createScopeItem(project));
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

  showNewItemPopup(_kind: 'addNewProject'): void {
    askNameToSave({
      title: this.params.addItem?.title ?? 'project.works.addPrompt',
      placeholder: 'project.works.placeholder',
      callbackFunction: (name) => this.onAddNewItem(name),
    });
  }

  async onAddNewItem(name: string): Promise<void> {
    if (!name.trim()) return notify('error', 'project.name-not-correct');
    const isWork = Boolean(ApplicationState.getCurrentProjectId());
    await this.projectController.createItem(name);
    if (isWork) ProjectRule.logWorkAdd();
    else ProjectRule.logProjectAdd();
  }

  protected override subscribe(): Release[] {
    return [
      followEvents([...WORKS_EVENTS, ProjectEntriesEvents.onRootProjectsUpdated], () => this.reloadList()),
      // "Try again" in the newer list must also reload the title and the counts above it, which failed with it.
      reaction(
        () => this.viewModel?.hasFailed,
        (hasFailed) => hasFailed || this.reloadList(),
      ),
    ];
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
}
