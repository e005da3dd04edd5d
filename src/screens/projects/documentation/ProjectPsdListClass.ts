import { followEvents } from '~/kernel/base/followEvents';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { notify } from '~/kernel/ports/notify';
import { toOneLine } from '~/kernel/text/toOneLine';
import { latestOnly } from '~/kernel/values/latestOnly';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import { rightOf } from '~/access/rightOf';
import { nameUploads } from '~/entities/plan/nameUploads';
import { UserUtils } from '~/entities/user/UserUtils';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { AppStore } from '~/offline-store/store/AppStore';
import type { Elements } from '~/page-framework/dom/dom';
import { hasPage } from '~/page-framework/pages/hasPage';
import { Navigation } from '~/page-framework/pages/Navigation';
import { askNameToSave } from '~/page-framework/project/askName';
import type { ListTabParams } from '~/page-framework/project/ListTabParams';
import { isUseOfflineCache } from '~/offline-store/storage/isUseOfflineCache';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import { ProjectItemMenuOptions } from '~/page-framework/project/ProjectItemMenuOptions';
import { ProjectListTabClass } from '~/page-framework/project/ProjectListTabClass';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import type { ContextMenuAction } from '~/page-framework/widgets/ContextMenuClass';
import { PlanBGLoaderEvents } from '~/vocabulary/events/plans/PlanBGLoaderEvents';
import { PlanCreateEvents } from '~/vocabulary/events/plans/PlanCreateEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { RIGHTS_EVENTS } from '~/vocabulary/events/RIGHTS_EVENTS';
import { UploadPlanEvents } from '~/vocabulary/events/plans/UploadPlanEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { ArchivedDocuments } from './ArchivedDocuments';
import { downloadPlan } from './downloadPlan';
import { type DocumentItem, type DocumentRow, toDocumentRow } from './toDocumentRow';
import type { PlanUploadEntry } from './upload/PlanUploads';
import type { UploadPlanClass } from './upload/UploadPlanClass';

export interface PsdListOptions extends ListTabParams<DocumentItem, DocumentRow> {
  showProjects?: boolean;
  showFolders?: boolean;
  showFiles?: boolean;
  /** Adds a first row, "../", that leads one level up; with `showRoot` also in a project without a parent. */
  useDotNavigation?: boolean;
  showRoot?: boolean;
  /** If given, its running uploads are listed below the rows. */
  uploadDirective?: UploadPlanClass;
}

interface PsdListScope {
  uploads: PlanUploadEntry[];
  loading: boolean;
  isSearching: boolean;
}

const CHANGES = [
  ProjectEntriesEvents.onProjectUpdated,
  ProjectEntriesEvents.onFolderUpdated,
  ProjectEntriesEvents.onPlanUpdated,
  ProjectEntriesEvents.onPlanBulkUpdated,
  ProjectEntriesEvents.beforeRemove,
  PlanBGLoaderEvents.changeDownloadState,
  ...RIGHTS_EVENTS,
];
/** Quicker than usual: the user watches his uploads turn into rows. */
const RELOAD_TIMING = { delayMs: 100, longestWaitMs: 1000 };

const folders = () => DomainContextProvider.controllerByType(ObjectType.FOLDER);

/** The folders and plans that lie directly in a project or folder. */
export class ProjectPsdListClass extends ProjectListTabClass<DocumentItem, DocumentRow, PsdListOptions, PsdListScope> {
  private readonly completions = latestOnly();
  private selectableIds = new Set<string>();
  private nameUpload = nameUploads([]);
  private hiddenId?: string;
  /** The parent of the rows that are shown. */
  private shownParentId?: string | null;

  override defineParams(options: PsdListOptions): PsdListOptions {
    const selected = () => this.getSelectedItems();
    return {
      overflow: true,
      search: true,
      contextMenu: true,
      removeItem: true,
      listMax: Infinity,
      types: {
        project: options.showProjects,
        folder: options.showFolders !== false,
        plan: options.showFiles !== false,
      },
      getCurrentParentId: () => this.getParentId(),
      getSearchParams: () => ({ fields: ['name'] }),
      addItem: { method: 'addNewFolder', getParentId: () => this.getParentId() },
      shouldShowRestore: () => ProjectHelper.asyncCanRestoreSome(this.getItems()),
      shouldEnableRestore: () => ArchivedDocuments.canRestore(selected()),
      shouldShowErase: () => ProjectHelper.canEraseSome(this.getItems()),
      shouldEnableErase: () => ArchivedDocuments.canErase(selected()),
      onRequestRestore: (rows) => ArchivedDocuments.restore(rows, () => this.dropSelection()),
      onRequestErase: (rows) => ArchivedDocuments.erase(rows),
      ...options,
      onLoaded: (parent, items) => {
        this.show(parent, items);
        options.onLoaded?.(parent, items);
      },
    };
  }

  override defineScope(): void {
    this.scope = { uploads: [], loading: true, isSearching: false };
  }

  override prepareContent(content: Elements): Elements {
    content.find('.all-psd').toggleClass('tq-hide', !isUseOfflineCache() || !hasPage('project-all-psd'));
    content.find('.all-attaches').toggleClass('tq-hide', !hasPage('project-attachments'));
    return super.prepareContent(content);
  }

  override onRouteChanged(): void {
    super.onRouteChanged();
    this.dropRowsOfOtherPlace(this.getParentId());
  }

  override onLoadStart(): void {
    this.dropRowsOfOtherPlace(this.getLoadId());
    this.scope.loading = true;
  }

  override onLoadEnd(): void {
    this.scope.loading = false;
  }

  getParentId(): string | null {
    return ApplicationState.getCurrentParentId();
  }

  override getProjectToLoadId(): string | null {
    return this.getParentId();
  }

  getLoadType(): ObjectType | null {
    return ApplicationState.getCurrentParentType();
  }

  override createScopeItem(item: DocumentItem): DocumentRow {
    return { ...this.toRow(item), isSelected: false };
  }

  override isItemsEqual(): boolean {
    return false;
  }

  override updateScopeItem(row: DocumentRow, item: DocumentItem): void {
    Object.assign(row, this.toRow(item));
  }

  removeFromScope(id: string): void {
    this.hiddenId = id;
    this.updateScopeItems(this.getItems());
  }

  override canCreateNewItem(): boolean {
    return Acl.hasAccessByEntity('folder:create');
  }

  override async canUpdateItem(item: TreeItem): Promise<boolean> {
    return item.type === ObjectType.FOLDER && Acl.hasAccessWithOwnCheck('folder:update', item);
  }

  override canRemoveAndRestore(item?: TreeItem, isOwn?: boolean): boolean {
    if (!item) return true;
    const isDocument = item.type === ObjectType.FOLDER || item.type === ObjectType.PLAN;
    return isDocument && Acl.hasAccessByEntity(rightOf(item.type, 'delete'), item, { isOwn });
  }

  override getContextMenuOptions(
    row: DocumentRow,
    element: Elements,
    rowElement: Elements,
    isOwn: boolean,
  ): ContextMenuAction[] {
    const { getDownloadOption, getRenameOption } = ProjectItemMenuOptions;
    const options = super.getContextMenuOptions(row, element, rowElement, isOwn);
    const may = (right: 'plan:download' | 'folder:update') => Acl.hasAccessByEntity(right, row, { isOwn });
    if (row.type === ObjectType.PLAN)
      return [getDownloadOption(() => downloadPlan(row), may('plan:download')), ...options];
    const isRenamed = row.type === ObjectType.FOLDER && AppStore.isMainMode();
    return isRenamed ? [getRenameOption(() => this.renameFolder(row), may('folder:update')), ...options] : options;
  }

  async renameFolder(row: DocumentRow): Promise<void> {
    if (await this.canUpdateItem(row)) this.showNewItemPopup('renameFolder', row);
    else notify('error', 'project.access.no-rename');
  }

  override onContentClick(element: Elements): void {
    const pj = ApplicationState.getCurrentProjectId();
    const place = { pj, 'back-page': 'project-psd', 'back-id': this.getParentId() };
    if (element.hasClass('do-go-to-attaches')) Navigation.switchPage('project-attachments', place);
    else if (element.hasClass('do-go-to-all-psd')) Navigation.switchPage('project-all-psd', place);
    else if (element.hasClass('do-add-new-folder')) {
      if (this.canCreateNewItem()) this.showNewItemPopup('addNewFolder');
      else notify('error', 'project.access.no-create');
    }
  }

  showNewItemPopup(kind: 'addNewFolder' | 'renameFolder', row?: DocumentRow): void {
    // Copied now: a reload may reuse the row for another item while the popup is open.
    const { id = '', name = '' } = row ?? {};
    const requests = {
      addNewFolder: {
        title: this.params.addItem?.title ?? 'project.newNamePopup.folder.create',
        placeholder: 'project.newNamePopup.folder.placeholder',
        callbackFunction: (name: string) => this.saveFolder(name, () => this.addFolder(name)),
      },
      renameFolder: {
        title: 'project.newNamePopup.folder.rename',
        placeholder: 'project.psd.renameFolder',
        itemName: toOneLine(name),
        callbackFunction: (name: string) => this.saveFolder(name, () => folders().updateFolder(id, name)),
      },
    };
    askNameToSave(requests[kind]);
  }

  onItemCreated(): void {}

  protected override getLabel({ name, upload }: DocumentRow): string {
    return [name, upload].filter(Boolean).join(', ');
  }

  protected override subscribe(): Release[] {
    const { onStart, onProgress, onDone, onFail } = UploadPlanEvents;
    const reload = (withStart: boolean) => this.getLoadId() !== undefined && this.reloadList(undefined, withStart);
    return [
      followEvents(CHANGES, () => reload(false), RELOAD_TIMING),
      followEvents([PlanCreateEvents.uploadDone], () => reload(true), RELOAD_TIMING),
      onEvents([onStart, onDone, onFail], () => this.showUploads()),
      // The upload rows are below the list, where they may be out of view.
      onEvents(PlanCreateEvents.uploadStart, () =>
        requestAnimationFrame(() => this.content?.find('.uploads')[0]?.scrollIntoView({ block: 'nearest' })),
      ),
      onEvents(onProgress, ({ id, progress }) => {
        const row = this.scope.uploads.find((upload) => upload.id === id);
        if (row) row.progress = progress;
      }),
    ];
  }

  private async addFolder(name: string): Promise<void> {
    const { id, type, ancestry, parentId, parentType, owner } = await folders().addNewFolder(name);
    ProjectsCollection.pushNewItem({ id, type, ancestry, parentId, parentType, owner, name });
    this.onItemCreated();
  }

  private async saveFolder(name: string, save: () => Promise<unknown>): Promise<void> {
    if (!name.trim()) return notify('error', 'project.name-not-correct');
    this.overflowEnable();
    await save().finally(() => this.overflowDisable());
    await this.reloadList();
  }

  private toRow(item: DocumentItem) {
    const canSelect = EntityUtils.isArchived(item) && this.selectableIds.has(item.id);
    const canDownload = Acl.hasAccessByEntity('plan:download', item);
    const canRemove = this.canRemoveAndRestore(item, EntityUtils.isOwnEntity(item));
    const upload = item.type === ObjectType.PLAN ? this.nameUpload(item) : '';
    return { ...toDocumentRow(item), upload, canSelect, canDownload, canRemove, hidden: item.id === this.hiddenId };
  }

  private show(parent: TreeItem | undefined, items: DocumentItem[]): void {
    this.processDotNavigaton(parent, items, this.params);
    this.nameUpload = nameUploads(items.filter(({ type }) => type === ObjectType.PLAN));
    this.shownParentId = this.getLoadId();
    this.scope.isSearching = Boolean(this.getSearchValue());
    this.updateScopeItems(items);
    this.showUploads();
    void this.completeArchived(items);
  }

  /** Rows stay while their folder is reloaded, but must not show under the title of another folder. */
  private dropRowsOfOtherPlace(parentId?: string | null): void {
    if (parentId === this.shownParentId) return;
    this.shownParentId = undefined;
    this.scope.loading = true;
    this.updateScopeItems([]);
    this.showUploads();
  }

  private showUploads(): void {
    const entries = this.params.uploadDirective?.getUploadsById(this.getParentId() ?? '') ?? [];
    const rows = new Map(this.scope.uploads.map((row) => [row.id, row]));
    this.scope.uploads = entries.map((entry) => Object.assign(rows.get(entry.id) ?? {}, entry));
  }

  /** Adds to archived rows who archived them, and makes those selectable that the user may both restore and erase. */
  private async completeArchived(items: readonly DocumentItem[]): Promise<void> {
    const isNewest = this.completions.next();
    const archived = items.filter(EntityUtils.isArchived);
    const ids = new Set<string>();
    for (const item of archived) {
      if (ArchivedDocuments.canErase([item]) && (await ArchivedDocuments.canRestore([item]))) ids.add(item.id);
    }
    const initiators = new Set(archived.flatMap(({ archiveInitiator }) => archiveInitiator ?? []));
    await UserUtils.getUsersByIds([...initiators]).catch((failure) => this.logger.error('names are missing', failure));
    if (!isNewest() || !archived.length) return;
    this.selectableIds = ids;
    this.updateScopeItems(this.getItems());
  }

  private dropSelection(): void {
    this.getList().selectNone();
    this.getList().cleanSaved();
    this.updateSelectionStatus();
  }
}
