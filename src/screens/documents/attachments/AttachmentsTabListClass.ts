import { followEvents, onlyIf } from '~/kernel/base/followEvents';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import { LinkUtils } from '~/kernel/device/outside/LinkUtils';
import { NativeFilePathConverter } from '~/kernel/device/files/NativeFilePathConverter';
import { Helper } from '~/kernel/Helper';
import { notify } from '~/kernel/ports/notify';
import { refuseInDemo } from '~/kernel/ports/refuseInDemo';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { translate } from '~/i18n/translate';
import { logFailure } from '~/server/rest/failures/logFailure';
import { tryAction } from '~/server/rest/failures/tryAction';
import { CurrentUser } from '~/server/session/CurrentUser';
import { sameUser } from '~/server/session/sameUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import { Acl } from '~/access/Acl';
import type { Attachment } from '~/entities/attachment/Attachment';
import { AttachmentUtils, MAX_ATTACHES_SIZE } from '~/entities/attachment/AttachmentUtils';
import type { Task } from '~/entities/task/Task';
import { AppStore } from '~/offline-store/store/AppStore';
import { AttachCacherStatus } from '~/offline-store/uploads/AttachCacherStatus';
import { Uploader } from '~/offline-store/uploads/Uploader';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { FiltersPanelClass } from '~/page-framework/filters/FiltersPanelClass';
import { FilterTreeConst } from '~/page-framework/filters/FilterTreeConst';
import type { IncompleteListParams } from '~/page-framework/lists/IncompleteListClass';
import { ProjectItemMenuOptions } from '~/page-framework/project/ProjectItemMenuOptions';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { type ContextMenuAction, ContextMenuClass } from '~/page-framework/widgets/ContextMenuClass';
import { CODE_WRONG_TYPE, SimpleUploadButton } from '~/page-framework/widgets/SimpleUploadButton';
import { TabItemConfirm } from '~/page-framework/widgets/TabItemConfirm';
import { FiltersAttachmentsRule } from '~/screens/usage-tracking/filterRules';
import { PlanActivityRule } from '~/screens/usage-tracking/PlanActivityRule';
import { OpenEditTask } from '~/screens/tasks/dialog/OpenEditTask';
import { canDeleteAttachment } from '~/screens/tasks/rows/fileActions';
import { readOwners } from '~/screens/tasks/rows/owners';
import { DownloadService } from '~/viewer/DownloadService';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
import { AttachmentEvents } from '~/vocabulary/events/entities/AttachmentEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { RIGHTS_EVENTS } from '~/vocabulary/events/RIGHTS_EVENTS';
import { type UploadCopy, UploaderEvents } from '~/vocabulary/events/UploaderEvents';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { IdMap } from '~/vocabulary/payloads';
import { PolicyType } from '~/vocabulary/PolicyType';
import { takePhoto } from '../camera/takePhoto';
import { insertTasks, sortAttachments } from './arrangeAttachments';
import { attachmentFilterPredicates } from './attachmentFilterPredicates';
import { makeAttachmentFilters } from './attachmentFilters';
import { type AttachmentItem, type AttachmentRow, toAttachmentRow, toUploadRow } from './AttachmentRow';
import { TaskTabListClass } from './TaskTabListClass';

export interface AttachmentsListOptions extends Pick<IncompleteListParams<AttachmentItem>, 'max' | 'search'> {
  /** All buttons are shown when absent. */
  buttons?: { downloadButton?: boolean; uploadButtons?: boolean };
}

const ROWS_PER_PAGE = 50;
const SEARCH_FIELDS = ['originalName'];
const PREVIEW_PAGE = 'show-task-attach-preview';

const readFiles = () => DomainContextProvider.queryByType(ObjectType.ATTACHMENT);
const writeFiles = () => DomainContextProvider.controllerByType(ObjectType.ATTACHMENT);
const toPath = (entity: EntityRef) => PathUtils.getEntityPath(entity);
const isFile = (item: AttachmentItem): item is Attachment => item.type === ObjectType.ATTACHMENT;

/** The files of a task with its uploads, or all files below a project, task by task. */
export class AttachmentsTabListClass extends TaskTabListClass<AttachmentItem, AttachmentRow> {
  protected readonly filters = new FiltersPanelClass();
  private readonly contextMenu = new ContextMenuClass();
  private readonly view;
  private authors: readonly string[] = [];
  private tasks: ReadonlyMap<string, Task> = new Map();
  private listedFiles: readonly Attachment[] = [];
  /** All files of the project, before search and filters, and the ids of these files and of all that they lie below. */
  private ofProject?: { files?: Attachment[]; ids: ReadonlySet<string | undefined> };
  private readonly projectReads = latestOnly();
  private isDownloading = false;
  private readonly downloads = latestOnly();
  /** The phone's copies of thumbnails, by the address of the original. */
  private readonly thumbnails = new Map<string, string>();

  constructor({ buttons, ...params }: AttachmentsListOptions = {}) {
    super({ name: 'attachments', maxShow: ROWS_PER_PAGE, sortFunc: sortAttachments, ...params });
    this.params.setViewData = (items, done) => {
      this.listedFiles = items.filter(isFile);
      done(this.project ? insertTasks(items, this.tasks) : items);
    };
    this.view = Object.assign(this.scope, {
      canShowDownloadButton: buttons?.downloadButton ?? !buttons,
      canShowUploadButtons: buttons?.uploadButtons ?? !buttons,
      isFiltered: false,
    });
    this.filters.init({
      availableFilters: makeAttachmentFilters(() => this.authors),
      onChange: () => this.updateItemList(true),
      onRemove: (key, value) =>
        FiltersAttachmentsRule.logDisableAttachFilter(key, value, FilterTreeConst.STATE.DISABLED),
    });
  }

  override prepareContent(content: Elements): void {
    super.prepareContent(content);
    this.filters.prepareContent(content.find('.attachments-filters'));
    onTap(content, 'btn-attach-download', () => void this.downloadAll());
    onTap(content, 'push-attachment-camera', () => void this.addPhoto());
    SimpleUploadButton(content.find('.push-attachment-file .input-file'), {
      onBeforeSelect: () => this.canUpload(),
      onDone: (file) => this.addFile(file),
      onFail: (code) => code === CODE_WRONG_TYPE && notify('error', 'attachments.errors.notSupportedFile'),
    });
  }

  /** The project may have moved, and its files with it. */
  override watchProject(project: EntityRef): void {
    const hasMoved = this.project?.id === project.id && toPath(this.project) !== toPath(project);
    super.watchProject(project);
    if (hasMoved) void this.readAnew();
  }

  override onHide(): void {
    super.onHide();
    // Events are not followed while the list is hidden.
    this.forgetFiles();
    this.contextMenu.closeContextMenu();
  }

  override onItemClick(id: string | undefined, _listId: string | undefined, mode: number, element: Elements): void {
    const row = this.scope.items.find((each) => each.id === id);
    if (!row || row.state === 'fake') return;
    const isInside = (cell: string) => element.closest(cell).length > 0;
    if (mode === this.CONST_MODE_EDIT) {
      if (row.itemType === 'attach' && isInside('.del-col')) this.archive(row);
    } else if (row.itemType === 'task') OpenEditTask(row.id);
    else if (isInside('.context-menu-btn')) this.openMenu(row, element);
    else if (canPreview(row)) RouteCommander.setKey({ 'task-attach': PREVIEW_PAGE, 'attach-id': row.id });
  }

  override createScopeItem(item: AttachmentItem): AttachmentRow {
    const row = toAttachmentRow(item);
    row.canDelete = this.canArchive(item);
    if (!isFile(item) || !item.id) return row;
    row.cacheStatus = AttachCacherStatus.isCached(item.id);
    row.thumbnail = this.thumbnails.get(row.thumbnail) ?? row.thumbnail;
    if (Helper.isNative) this.keepOnPhone(item);
    return row;
  }

  /** The status, the rights and the author of a file may change while its name stays. */
  override isItemsEqual(): boolean {
    return false;
  }

  protected override clearItems(): void {
    super.clearItems();
    this.listedFiles = [];
    this.forgetFiles();
  }

  protected override async getByTask(task: EntityRef): Promise<AttachmentItem[]> {
    const ofTask = readFiles().getAncestrySpecification(PathUtils.getEntityPath(task));
    const files = await this.choose(await readFiles().getWhere(ofTask));
    const uploads = Uploader.getUploadsByEntryId(task.id);
    const replaced = new Set(uploads.map(({ data }) => data.id));
    return [
      ...uploads.map((upload) => ({ type: 'upload', id: upload.id, upload }) as const),
      ...files.filter(({ id }) => !replaced.has(id)),
    ];
  }

  protected override async getByProject(project: EntityRef): Promise<AttachmentItem[]> {
    if (this.ofProject?.files) return this.choose(this.ofProject.files);
    const isNewest = this.projectReads.next();
    const files = await readFiles().getByParentPath(toPath(project));
    const taskIds = [...new Set(files.flatMap(({ parentId }) => parentId ?? []))];
    try {
      const tasks = await DomainContextProvider.queryByType(ObjectType.TASK).getByIds(taskIds);
      this.tasks = new Map([...this.tasks, ...tasks.map((task) => [task.id, task] as const)]);
      const parentIds = [...new Set(files.map(({ ancestry }) => ancestry))].flatMap((path) =>
        PathUtils.parsePath(path).map(([id]) => id),
      );
      if (isNewest()) this.ofProject = { files, ids: new Set([...files.map(({ id }) => id), ...parentIds]) };
    } catch (failure) {
      logFailure('the tasks of a list of files could not be read', failure);
    }
    return this.choose(files);
  }

  protected override subscribe(): Release[] {
    const { onAdded, onPreprocessDone, onRemoved, onUploadStart, onProgress, onFailUpload } = UploaderEvents;
    const { onProjectUpdated, onFolderUpdated, onPlanUpdated, beforeRemove } = ProjectEntriesEvents;
    const areConcerned = (ids: Readonly<IdMap>) => Object.keys(ids).some((id) => this.isConcernedBy({ id }));
    const changes = [
      ...[AppStoreModeEvents.onSet, ...RIGHTS_EVENTS],
      onlyIf([AttachmentEvents.onCreated, AttachmentEvents.onUpdated], (file) => this.isConcernedBy(file)),
      onlyIf(AttachmentEvents.onDeleted, areConcerned),
      onlyIf(ProjectTaskEvents.onUpdated, (task) => Boolean(this.project) && this.isConcernedBy(task)),
      onlyIf([ProjectTaskEvents.onDeleted, beforeRemove], (ids) => Boolean(this.project) && areConcerned(ids)),
      // What is restored or moved brings its files along, or takes them away. Other changes come without a path.
      onlyIf([onProjectUpdated, onFolderUpdated, onPlanUpdated], (item) =>
        Boolean(this.project && item?.ancestry && this.isConcernedBy(item)),
      ),
      onlyIf([onAdded, onPreprocessDone, onRemoved], ({ entryId }) => entryId === this.task?.id),
      onlyIf(OnlineCheckEvents.online, () => this.hasFailed()),
    ];
    return [
      followEvents(changes, () => this.readAnew()),
      // A phone gets the pictures that it could not download without a network.
      followEvents([UserEntriesEvents.onUserUpdated, onlyIf(OnlineCheckEvents.online, () => Helper.isNative)], () =>
        this.updateItemList(),
      ),
      onEvents([onUploadStart, onProgress], (upload) => this.showUpload(upload)),
      onEvents(onFailUpload, ({ item }) => this.showUpload(item)),
    ];
  }

  protected override forgetUser(): void {
    super.forgetUser();
    this.downloads.drop();
    this.setDownloading(false);
    this.filters.clear();
    this.thumbnails.clear();
    this.authors = [];
    this.tasks = new Map();
  }

  /** A project hears of all files and tasks of the organisation, and has thousands of files to read. */
  private isConcernedBy({ id, ancestry }: { id: string; ancestry?: string }): boolean {
    if (!this.project || !this.ofProject) return true;
    return this.ofProject.ids.has(id) || PathUtils.isContainPath(ancestry, toPath(this.project));
  }

  private readAnew(): Promise<void> | undefined {
    this.projectReads.drop();
    // The ids stay. Without them every change in the organisation counts, and would bring one more read.
    if (this.ofProject) this.ofProject.files = undefined;
    this.updateItemList();
    return this.lastRead;
  }

  private forgetFiles(): void {
    this.ofProject = undefined;
    this.projectReads.drop();
  }

  /** The files that match the search and the filters, with their authors loaded. */
  private async choose(files: Attachment[]): Promise<Attachment[]> {
    const text = this.getSearchValue();
    const filters = this.filters.getEnabledFilters();
    this.authors = [...new Set(files.flatMap(({ owner }) => owner ?? []))];
    this.view.isFiltered = Boolean(text) || Object.keys(filters).length > 0;
    await readOwners(files.flatMap(({ owner, archiveInitiator }) => [owner, archiveInitiator]));
    return findFiles(files, text, filters);
  }

  /** Answers from memory, as every row asks. Before a file is archived, its right is checked on the newest state. */
  private canArchive(item: AttachmentItem): boolean {
    if (!item.id || AppStore.isRestoreMode()) return false;
    if (item.type === 'upload') return Acl.hasAccessByEntity(PolicyType.attachment_delete, this.task, { isOwn: true });
    if (!isFile(item)) return false;
    const parent = { id: item.parentId, type: item.parentType as ObjectType };
    const isOwn = EntityUtils.isCreatedByMe(item) || EntityUtils.someAncestorIsCreatedByMe(parent);
    return Acl.hasAccessByEntity(PolicyType.attachment_delete, item, { isOwn });
  }

  private keepOnPhone(file: Attachment): void {
    const { id, urlToThumbnail } = file;
    const findRow = () => this.scope.items.find((row) => row.id === id);
    if (urlToThumbnail && !this.thumbnails.has(urlToThumbnail)) {
      AttachCacherStatus.getThumbFromEntity(file, (hasFailed, path) => {
        if (hasFailed) return;
        this.thumbnails.set(urlToThumbnail, NativeFilePathConverter.convert(path));
        const row = findRow();
        if (row) row.thumbnail = this.thumbnails.get(urlToThumbnail)!;
      });
    }
    // All files of a project would be too much for a phone.
    if (this.project || AttachCacherStatus.isCached(id)) return;
    AttachCacherStatus.getAttachFromEntity(file, () => {
      const row = findRow();
      if (row) row.cacheStatus = AttachCacherStatus.isCached(id);
    });
  }

  private showUpload(upload: UploadCopy): void {
    const row = this.scope.items.find(({ id }) => id === upload.id);
    if (row) Object.assign(row, toUploadRow(upload), { canDelete: row.canDelete });
  }

  private openMenu(shown: AttachmentRow, element: Elements): void {
    // A copy: a reload may reuse the row for another file while the menu is open.
    const row = { ...shown };
    const { getArchiveOption, getDownloadOption } = ProjectItemMenuOptions;
    const options: ContextMenuAction[] = [];
    if (row.canDelete) options.push(getArchiveOption(() => this.archive(row)));
    if (row.state === 'default') {
      options.push(getDownloadOption(() => LinkUtils.openLinkInNewTab(FileUtils.getEncodedPath(row.externalUrl))));
    }
    if (options.length) this.contextMenu.openContextMenu(options, element.offset()!);
  }

  /** Archives a stored file, or cancels an upload. */
  private archive({ id, fileName, canDelete }: AttachmentRow): void {
    if (!canDelete) return notify('error', 'attachments.errors.noDelete');
    const isUpload = Boolean(Uploader.getItem(id));
    TabItemConfirm.executeOnConfirm({ type: ObjectType.ATTACHMENT, name: fileName }, () => {
      if (!isUpload) void tryAction(() => archiveStored(id));
      else if (Uploader.getItem(id)) Uploader.drop(id);
      else notify('error', 'attachments.errors.isProcessing');
    });
  }

  private canUpload(): boolean {
    const isAllowed = Boolean(this.task) && Acl.hasAccessByEntity(PolicyType.attachment_create, this.task);
    if (!isAllowed) notify('error', 'attachments.errors.noCreate');
    return isAllowed;
  }

  private async addPhoto(): Promise<void> {
    const { task } = this;
    if (!task || refuseInDemo() || !this.canUpload()) return;
    PlanActivityRule.logAttachPhotoStart();
    const owner = CurrentUser.getUserId();
    const photo = await takePhoto();
    if (!photo) return;
    const structure = writeFiles().createAttachmentStructure(task, AttachmentUtils.getObjectToUpload(photo), owner);
    writeFiles().createAttachmentWithStructure(structure, task.id, { locate: true });
  }

  private addFile(file: File): void {
    if (writeFiles().canUploadByFileSize(file)) {
      return AttachmentUtils.showMaxAttachmentError(AttachmentUtils.maxAttachmentSize);
    }
    writeFiles().createNewAttachment(this.task, AttachmentUtils.getObjectToUpload(file), { locate: true });
  }

  private async downloadAll(): Promise<void> {
    if (this.isDownloading || this.progress.loading) return;
    // A search that was typed just before the tap is not in the list yet.
    const known = this.ofProject?.files ?? this.listedFiles;
    const files = findFiles(known, this.searcher?.getTyped() ?? '', this.filters.getEnabledFilters());
    sortAttachments(files);
    if (!files.length) return notify('warning', 'attachments.noAttachmentsToDownload');
    if (!AttachmentUtils.checkDownloadFileSize(files)) {
      const limit = MAX_ATTACHES_SIZE / FileUtils.BYTES_IN_MEGABYTE;
      return notify('error', translate.getTranslate('attachments.tooBigSize', limit));
    }
    const isNewest = this.downloads.next();
    this.setDownloading(true);
    const ids = files.map(({ id }) => id);
    const ask = () => DownloadService.getDownloadAttachmentsToken(ids);
    await DownloadService.start(ask, 'attachments.archiveLink', 'attachments.downloadError');
    if (isNewest()) this.setDownloading(false);
  }

  private setDownloading(isDownloading: boolean): void {
    this.isDownloading = isDownloading;
    this.content?.find('.btn-attach-download').toggleClass('progress', isDownloading);
  }
}

/** The phone has a copy of a file that is still to be uploaded. */
const canPreview = ({ state }: AttachmentRow) => state === 'default' || (state === 'upload' && Helper.isNative);

function findFiles(
  files: readonly Attachment[],
  text: string,
  filters: Readonly<Record<string, unknown>>,
): Attachment[] {
  const byName = SpecificationUtils.createObjectSearchSpecification(SEARCH_FIELDS, text);
  const found = text ? SpecificationUtils.getSatisfiedItems(byName, files) : files;
  return found.filter((file) => attachmentFilterPredicates(file, filters));
}

async function archiveStored(id: string): Promise<void> {
  const isSameUser = sameUser();
  const file = await readFiles().getById(id);
  const isAllowed = file && (await canDeleteAttachment(file));
  if (!isSameUser()) return;
  if (!isAllowed) return notify('error', 'attachments.errors.noDelete');
  await writeFiles().removeAttachment([id]);
}
