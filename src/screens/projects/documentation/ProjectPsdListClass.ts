import { Broadcast } from '~/kernel/base/Broadcast';
import { Helper } from '~/kernel/Helper';
import { notify } from '~/kernel/ports/notify';
import { debounce } from '~/kernel/values/debounce';
import { latestOnly } from '~/kernel/values/latestOnly';
import { awaitNewToken } from '~/server/older/awaitNewToken';
import { explainFailure } from '~/server/older/explainFailure';
import type { HttpAnswer, HttpResult } from '~/server/older/HttpResult';
import { CurrentUser } from '~/server/session/CurrentUser';
import { EntityUtils } from '~/data/core/EntityUtils';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import { onRightsChanged } from '~/access/onRightsChanged';
import { rightOf } from '~/access/rightOf';
import { UserUtils } from '~/entities/user/UserUtils';
import { AppStore } from '~/offline-store/store/AppStore';
import type { Elements } from '~/page-framework/dom/dom';
import { Navigation } from '~/page-framework/pages/Navigation';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import type { ListTabParams } from '~/page-framework/project/ListTabParams';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import { ProjectItemMenuOptions } from '~/page-framework/project/ProjectItemMenuOptions';
import { ProjectListTabClass } from '~/page-framework/project/ProjectListTabClass';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import type { ContextMenuAction } from '~/page-framework/widgets/ContextMenuClass';
import { DownloadService } from '~/viewer/DownloadService';
import { PlanBGLoaderEvents } from '~/vocabulary/events/PlanBGLoaderEvents';
import { PlanCreateEvents } from '~/vocabulary/events/PlanCreateEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/ProjectEntriesEvents';
import { UploadPlanEvents } from '~/vocabulary/events/UploadPlanEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { PageId } from '~/vocabulary/PageId';
import { ArchivedDocuments } from './ArchivedDocuments';
import { type DocumentItem, type DocumentRow, toDocumentRow } from './toDocumentRow';
import type { PlanUploadEntry } from './upload/PlanUploads';
import type { UploadPlanClass } from './upload/UploadPlanClass';

export interface PsdListOptions extends ListTabParams<DocumentItem, DocumentRow> {
  showProjects?: boolean;
  showFolders?: boolean;
  showFiles?: boolean;
  /** Puts a row first that leads one level up; with `showRoot` also where there is no parent. */
  useDotNavigation?: boolean;
  showRoot?: boolean;
  /** With it, the files that are on their way stand below the rows. */
  uploadDirective?: UploadPlanClass;
}

interface PsdListScope {
  uploads: PlanUploadEntry[];
  loading: boolean;
  isSearching: boolean;
}

const { onProjectUpdated, onFolderUpdated, beforeRemove, onPlanUpdated, onPlanBulkUpdated } = ProjectEntriesEvents;
const CHANGES = [onProjectUpdated, onFolderUpdated, beforeRemove, onPlanUpdated, onPlanBulkUpdated];
/** A burst of changes is one reload, and an endless one still shows. */
const RELOAD_AFTER_MS = 100;
const LONGEST_WAIT_MS = 1000;

const hasPage = (id: PageId) => Boolean(PageInstanceStorage.getPageById(id));

/** The folders and plans that lie directly in a project or folder. */
export class ProjectPsdListClass extends ProjectListTabClass<DocumentItem, DocumentRow, PsdListOptions, PsdListScope> {
  private readonly completions = latestOnly();
  private selectableIds = new Set<string>();
  private hiddenId?: string;
  /** Whose children the rows are. */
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

  override defineTab(): void {
    const reload = (withStart: boolean) => {
      if (this.shown && this.getLoadId() !== undefined) void this.reloadList(undefined, withStart);
    };
    const reloadSoon = debounce(() => reload(false), RELOAD_AFTER_MS, LONGEST_WAIT_MS);
    Broadcast.on([...CHANGES, PlanBGLoaderEvents.changeDownloadState], () => reloadSoon());
    onRightsChanged(reloadSoon);
    Broadcast.on(PlanCreateEvents.uploadDone, () => reload(true));

    const { onStart, onProgress, onDone, onFail } = UploadPlanEvents;
    Broadcast.on([onStart, onDone, onFail], () => this.showUploads());
    Broadcast.on(onProgress, ({ id, progress }) => {
      const row = this.scope.uploads.find((upload) => upload.id === id);
      if (row) row.progress = progress;
    });
  }

  override prepareContent(content: Elements): Elements {
    content.find('.all-psd').toggleClass('tq-hide', !Helper.isNative || !hasPage('project-all-psd'));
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
    return { ...this.describe(item), isSelected: false };
  }

  override isItemsEqual(): boolean {
    return false;
  }

  override updateScopeItem(row: DocumentRow, item: DocumentItem): void {
    Object.assign(row, this.describe(item));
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
    if (row.type === ObjectType.PLAN) return [getDownloadOption(() => this.downloadPlan(row)), ...options];
    const isRenamed = row.type === ObjectType.FOLDER && AppStore.isMainMode();
    return isRenamed ? [getRenameOption(() => this.renameFolder(row)), ...options] : options;
  }

  downloadPlan(plan: TreeItem, mayRepeat = true): void {
    if (!Acl.hasAccessByEntity('plan:download', plan)) return notify('error', 'project.access.noDownload');
    const token = CurrentUser.getToken();
    const onFailure = async (answer: HttpAnswer) => {
      const refusal = explainFailure(answer, token);
      if (mayRepeat && (await awaitNewToken(answer, token))) this.downloadPlan(plan, false);
      else notify('error', refusal ?? 'system.errorHttpParse');
    };
    DownloadService.getDownloadPlanToken([plan.id])
      .success((result: HttpResult<string>) =>
        DownloadService.prepareDownloadContext(result, 'project.psd.downloadLink'),
      )
      .error((_: HttpResult, answer: HttpAnswer) => void onFailure(answer));
  }

  async renameFolder(row: DocumentRow): Promise<void> {
    if (await this.canUpdateItem(row)) this.showNewItemPopup('renameFolder', row);
    else notify('error', 'project.access.no-rename');
  }

  override onContentClick(element: Elements): void {
    const pj = ApplicationState.getCurrentProjectId();
    if (element.hasClass('do-go-to-attaches')) Navigation.switchPage('project-attachments', { pj });
    else if (element.hasClass('do-go-to-all-psd')) {
      Navigation.switchPage('project-all-psd', { pj, 'back-page': 'project-psd', 'back-id': this.getParentId() });
    } else if (element.hasClass('do-add-new-folder')) {
      if (this.canCreateNewItem()) this.showNewItemPopup('addNewFolder');
      else notify('error', 'project.access.no-create');
    }
  }

  private describe(item: DocumentItem) {
    const canSelect = EntityUtils.isArchived(item) && this.selectableIds.has(item.id);
    return { ...toDocumentRow(item), canSelect, hidden: item.id === this.hiddenId };
  }

  private show(parent: TreeItem | undefined, items: DocumentItem[]): void {
    this.processDotNavigaton(parent, items, this.params);
    this.shownParentId = this.getLoadId();
    this.scope.isSearching = Boolean(this.getSearchValue());
    this.updateScopeItems(items);
    this.showUploads();
    void this.completeArchived(items);
  }

  /** While a place is loaded again its rows stay; under another title they would be a lie. */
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
    this.scope.uploads = entries.map((entry) => rows.get(entry.id) ?? { ...entry });
  }

  /** Who has archived an item may not be known yet, nor whether it can be ticked: a tick serves both buttons. */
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
