import { action, makeObservable, observable, runInAction } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import type { ObjectToUpload } from '~/kernel/device/files/ObjectToUpload';
import { Helper } from '~/kernel/Helper';
import { LatestByKey } from '~/kernel/values/LatestByKey';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EmptyAndSpecification } from '~/data/core/specification/queryTokens';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import { Acl } from '~/access/Acl';
import type { Attachment } from '~/entities/attachment/Attachment';
import { AttachmentStatus } from '~/entities/attachment/AttachmentStatus';
import { AttachmentUtils } from '~/entities/attachment/AttachmentUtils';
import { AppStore } from '~/offline-store/store/AppStore';
import { AttachCacherStatus } from '~/offline-store/uploads/AttachCacherStatus';
import { Uploader } from '~/offline-store/uploads/Uploader';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { Route } from '~/page-framework/router/Route';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import type { UploadEntry } from '~/components/files/UploadEntry';
import { SelectionName } from '~/components/selection/SelectionName';
import type { SelectionParams } from '~/components/selection/SelectionPresenter';
import { PlanActivityRule } from '~/screens/usage-tracking/PlanActivityRule';
import { takePhoto } from '~/screens/documents/camera/takePhoto';
import { AttachmentType } from '~/vocabulary/AttachmentType';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { AttachmentEvents } from '~/vocabulary/events/entities/AttachmentEvents';
import { type UploadCopy, UploaderEvents } from '~/vocabulary/events/UploaderEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import { SortOrder } from '~/vocabulary/SortOrder';
import { archiveFile, openFile, toFileRow } from '../rows/fileActions';
import type { FileRow } from '../rows/FileRow';
import type { RowAction } from '../rows/RowAction';
import { TaskRowsPresenter } from '../rows/TaskRowsPresenter';
import { whenUserLeaves } from './whenUserLeaves';

export interface TaskFileRow extends FileRow {
  /** The address of the picture that stands for the file. */
  readonly url: string;
  readonly isError: boolean;
  readonly actions: readonly RowAction<TaskFileRow>[];
}

export interface TaskFilesParams extends SelectionParams<Attachment, TaskFileRow> {
  /** Shows the dialog again on a given tab, after a page that has covered it. */
  onCloseRelatedPages?: (tabIndex: number) => void;
}

const OWN_TAB = 1;
const CAMERA_PAGE = '_kv_page1';
const PREVIEW_PAGE = 'show-task-attach-preview';
/** How long the user sees that a file has arrived, before its row takes the place of the progress ring. */
const SHOW_DONE_MS = 1000;

const idOf = ({ data }: Pick<UploadCopy, 'data'>) => String(data.id);
const readFiles = () => DomainContextProvider.queryByType(ObjectType.ATTACHMENT);
const writeFiles = () => DomainContextProvider.controllerByType(ObjectType.ATTACHMENT);

/** The photos and files that people have added to a task, oldest first, and those that wait in the upload queue. */
export class TaskFilesFlatSelectionPresenter extends TaskRowsPresenter<Attachment, TaskFileRow> {
  /** The files on their way to the server, by the ids of their attachments. */
  readonly uploadingFiles = observable.map<string, UploadEntry>();
  /** While a photo or the camera that was opened from the list covers it. */
  isCovered = false;
  protected override readonly itemType = ObjectType.ATTACHMENT;
  private readonly onCloseRelatedPages: (tabIndex: number) => void;
  private readonly pictures = new LatestByKey();
  private stopWaiting: Release = () => {};

  constructor({ onCloseRelatedPages = () => {}, ...params }: TaskFilesParams = {}) {
    super({ name: SelectionName.TASK_FILES, ...params });
    this.onCloseRelatedPages = onCloseRelatedPages;
    makeObservable<this, 'showUpload' | 'changeUpload' | 'replaceUpload' | 'setIsCovered'>(this, {
      isCovered: observable,
      setIsCovered: action,
      showUpload: action,
      changeUpload: action,
      replaceUpload: action,
    });
  }

  get canAddFile(): boolean {
    return this.canAdd;
  }

  override open(task: EntityRef): void {
    super.open(task);
    for (const upload of Uploader.getUploadsByEntryId(task.id)) this.showUpload(upload);
  }

  override close(): void {
    super.close();
    this.stopWaiting();
    this.setIsCovered(false);
    runInAction(() => this.uploadingFiles.clear());
  }

  /**
   * Puts the files into the upload queue in their order, in which they are then listed. Returns the ids that their
   * attachments will have.
   */
  async addFiles(files: readonly File[]): Promise<string[]> {
    const { task } = this;
    return task ? files.map((file) => this.addToQueue(task, AttachmentUtils.getObjectToUpload(file))) : [];
  }

  async onTakePhoto(callback: (ids: readonly string[]) => void): Promise<void> {
    const { task } = this;
    if (!task) return;
    PlanActivityRule.logAttachPhotoStart();
    // A browser has no camera app, so a page covers the dialog.
    if (!Helper.isNative) this.returnFrom(CAMERA_PAGE);
    const owner = CurrentUser.getUserId();
    const photo = await takePhoto();
    callback(photo ? [this.addToQueue(task, AttachmentUtils.getObjectToUpload(photo), owner)] : []);
  }

  /** Opens the preview over the dialog. A picture that is marked there comes back through the upload queue. */
  onImageClick = (id: string): void => {
    const address = Route.location();
    this.returnFrom(PREVIEW_PAGE);
    PageInstanceStorage.requirePage(PREVIEW_PAGE).setOnClose(() => Route.returnTo(address));
    RouteCommander.setKey({ 'back-page': 'project-remarks', 'task-attach': PREVIEW_PAGE, 'attach-id': id });
  };

  uploadingFilesByIds(ids: readonly string[]): ReadonlyMap<string, UploadEntry> {
    return new Map([...this.uploadingFiles].filter(([id]) => ids.includes(id)));
  }

  override setItems(files: readonly Attachment[]): void {
    super.setItems(files);
    if (Helper.isNative) for (const file of files) this.cacheFile(file);
  }

  override toViewDto(files: readonly Attachment[]): TaskFileRow[] {
    const actions = this.getActions();
    return files.map((file) => ({
      ...toFileRow(file),
      url: file.urlToThumbnail || file.urlToFile || '',
      isError: file.status === AttachmentStatus.BROKEN,
      actions,
    }));
  }

  protected override readItems(task: EntityRef): Promise<readonly Attachment[]> {
    const builder = new SpecificationBuilder();
    builder.addSpecification(SpecificationUtils.findByAncestry(PathUtils.getEntityPath(task)));
    // The phone's database needs an explicit token between conditions.
    if (Helper.isNative) builder.addSpecification(EmptyAndSpecification());
    const specification = builder.field('attachmentType').equals(AttachmentType.OTHER).asSpecification();
    return readFiles().getWhere(specification, { sort: { field: 'createdDate', order: SortOrder.ASCENDING } });
  }

  protected override readItem(id: string): Promise<Attachment | undefined> {
    return readFiles().getById(id);
  }

  protected override hasRightToAdd(task: EntityRef): boolean {
    return Acl.hasAccessByEntity(PolicyType.attachment_create, task);
  }

  protected override startWatching(): Release[] {
    const { onCreated, onUpdated, onDeleted } = AttachmentEvents;
    return [
      ...super.startWatching(),
      onEvents([UploaderEvents.onAdded, UploaderEvents.onPreprocessDone], (upload) => this.showUpload(upload)),
      onEvents(UploaderEvents.onUploadStart, (upload) => this.changeUpload(idOf(upload), { isRefused: false })),
      onEvents(UploaderEvents.onFailUpload, ({ item }) => this.changeUpload(idOf(item), { isRefused: item.isRefused })),
      onEvents(UploaderEvents.onDoneUpload, ({ item }) => this.changeUpload(idOf(item), { isLoaded: true })),
      onEvents(UploaderEvents.onRemoved, (upload) => this.endUpload(idOf(upload))),
      onEvents([onCreated, onUpdated], (changes) => this.followItem(changes, (file) => this.showFile(file))),
      // Where archived files are listed, they stay.
      onEvents(onDeleted, (ids) => (AppStore.isRestoreMode() ? this.load() : this.removeRows(ids))),
    ];
  }

  private addToQueue(task: EntityRef, upload: ObjectToUpload, owner = CurrentUser.getUserId()): string {
    const structure = writeFiles().createAttachmentStructure(task, upload, owner);
    writeFiles().createAttachmentWithStructure(structure, task.id, { locate: true });
    return structure.id;
  }

  private returnFrom(page: string): void {
    this.stopWaiting();
    this.setIsCovered(true);
    this.stopWaiting = whenUserLeaves(page, (isBack) => {
      if (isBack) this.onCloseRelatedPages(OWN_TAB);
      this.setIsCovered(false);
    });
  }

  private setIsCovered(isCovered: boolean): void {
    this.isCovered = isCovered;
  }

  private showUpload({ entryId, data, isRefused }: UploadCopy): void {
    if (entryId !== this.task?.id) return;
    const id = idOf({ data });
    this.uploadingFiles.set(id, { file: { name: String(data.originalName) }, isLoaded: false, isRefused });
    // A photo may wait for days on a phone, which has a copy of it.
    if (data.uploadPhotoPath)
      AttachCacherStatus.getAttachFromEntity({ id }, (_, url) => this.changeUpload(id, { url }));
  }

  private changeUpload(id: string, changes: Partial<UploadEntry>): void {
    const upload = this.uploadingFiles.get(id);
    if (upload) this.uploadingFiles.set(id, { ...upload, ...changes });
  }

  /** An upload also leaves the queue when it is given up. Then there is no file. */
  private async endUpload(id: string): Promise<void> {
    if (!this.uploadingFiles.has(id)) return;
    const file = await this.readItem(id).catch(() => undefined);
    if (file) this.showFile(file);
    else runInAction(() => this.uploadingFiles.delete(id));
  }

  private showFile(file: Attachment): void {
    if (file.attachmentType !== AttachmentType.OTHER) return;
    if (this.uploadingFiles.has(file.id)) setTimeout(() => this.replaceUpload(file), SHOW_DONE_MS);
    else this.replaceUpload(file);
  }

  private replaceUpload(file: Attachment): void {
    if (!this.isOpen || !this.isOfTask(file)) return;
    this.uploadingFiles.delete(file.id);
    this.addOrUpdateItem(file);
    if (Helper.isNative) this.cacheFile(file);
  }

  /**
   * Keeps the file on the phone, and shows the phone's copy. That of a marked picture may arrive before the former
   * one's.
   */
  private cacheFile(file: Attachment): void {
    const read = () =>
      new Promise<string | undefined>((resolve) => {
        AttachCacherStatus.getAttachFromEntity(file, (hasFailed, url) => resolve(hasFailed ? undefined : url));
      });
    void this.pictures.run(file.id, read, (url) => {
      if (url) this.setRecords(this.items.map((row) => (row.id === file.id ? { ...row, url } : row)));
    });
  }

  private getActions(): RowAction<TaskFileRow>[] {
    const download: RowAction<TaskFileRow> = { kind: 'download', run: openFile };
    if (AppStore.isRestoreMode()) return [download];
    const refused = 'attachments.errors.noDelete';
    return [
      download,
      { kind: 'archive', run: ({ id, name }) => archiveFile({ id, name, type: ObjectType.ATTACHMENT, refused }) },
    ];
  }
}
