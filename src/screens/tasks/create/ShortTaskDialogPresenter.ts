import { endOfDay } from 'date-fns';
import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { translate } from '~/i18n/translate';
import { followEvents } from '~/kernel/base/followEvents';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { whileShown } from '~/kernel/base/whileShown';
import { FileApi } from '~/kernel/device/files/FileApi';
import { fileAnswer } from '~/kernel/device/files/fileAnswer';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import type { ObjectToUpload } from '~/kernel/device/files/ObjectToUpload';
import { GeolocationUtils, type Position } from '~/kernel/device/GeolocationUtils';
import { MongoId } from '~/kernel/ids/MongoId';
import { notify } from '~/kernel/ports/notify';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { latestOnly } from '~/kernel/values/latestOnly';
import { tryAction } from '~/server/rest/failures/tryAction';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Acl } from '~/access/Acl';
import { AttachmentUtils } from '~/entities/attachment/AttachmentUtils';
import type { Category } from '~/entities/category/Category';
import { Normative } from '~/entities/normative/Normative';
import type { User } from '~/entities/user/User';
import { UserMapper, type UserSelectionItem } from '~/entities/user/UserMapper';
import { ConfirmDialog } from '~/components/dialogs/confirm/ConfirmDialog';
import { keepWriting, RETURNED } from '~/components/drafts/keepWriting';
import type { ListChange } from '~/components/selection/ListChange';
import { DialogViewModel } from '~/components/view-models/DialogViewModel';
import { AssignmentEvents } from '~/vocabulary/events/entities/AssignmentEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import { takePhoto } from '../../documents/camera/takePhoto';
import { fillFromNormative } from '../fields/fillFromNormative';
import { listUsers } from '../listUsers';
import { isSameFile } from './isSameFile';
import type { NewFile, NewTask } from './TaskCreationLauncher';
import { words } from './words';

/** Returns false if the task could not be created. The dialog then stays open with all that was typed. */
type Create = (values: NewTask) => Promise<boolean>;

export interface ShortTaskActions {
  projectId?: string | null;
  onCreate: Create;
  onCreateAndOpen: Create;
  /** The path of the place where the task will be created. */
  getCurrentAncestry: () => string;
}

export interface ChosenFile extends NewFile {
  readonly id: string;
  readonly name: string;
  /** The address under which the page can show the file. */
  readonly url: string;
  /** Missing for a photo that the phone has taken. */
  readonly file?: File;
}

const { onUserAfterDeleted, onUserUpdated } = UserEntriesEvents;

/** What a phone keeps of an issue that is not created yet. */
interface Draft extends Pick<ShortTaskDialogPresenter, 'title' | 'description' | 'assignUser' | 'categoryIds'> {
  dueDate: string | null;
  normative: object | null;
  /** Those that the phone has taken, with the places where it took them. */
  photos: readonly (Position & { url: string })[];
  /** Others were chosen on the device, and can't be kept. */
  lacksFiles: boolean;
}

/** The quick creation of a task: the few fields that matter when something is noticed on the site. */
export class ShortTaskDialogPresenter extends DialogViewModel {
  title = '';
  description = '';
  dueDate: Date | null = null;
  assignUser: UserSelectionItem | null = null;
  categoryIds: readonly string[] = [];
  /** The chosen categories, as far as their names have been read. */
  selectedCategories: readonly Category[] = [];
  normative: Normative | null = null;
  attachments: readonly ChosenFile[] = [];
  users: readonly User[] = [];
  /** Changes with each showing, so that the fields start empty. */
  showing = 0;

  private actions?: ShortTaskActions;
  /** One for each showing: a creation that is repeated after a lost answer must not make a second task. */
  private taskId = '';
  /** The field for the due date shows a text that is no date. */
  private isDueDateWrong = false;
  private endDraft: Release = () => {};
  /** The chosen template is being read. */
  private templateReading?: Promise<unknown>;
  private readonly readings = latestOnly();
  private readonly subscriptions = whileShown(() => [
    followEvents([onUserAfterDeleted, onUserUpdated, ...Object.values(AssignmentEvents)], () => this.initUsers()),
  ]);

  constructor() {
    super();
    makeObservable<this, 'reset' | 'addFile'>(this, {
      title: observable,
      description: observable,
      dueDate: observableRef,
      assignUser: observableRef,
      categoryIds: observableRef,
      selectedCategories: observableRef,
      normative: observableRef,
      attachments: observableRef,
      users: observableRef,
      showing: observable,
      hasChanges: computed,
      reset: action,
      onChangeTitle: action,
      onChangeDescription: action,
      onChangeDueDate: action,
      onSelectUser: action,
      onChangeCategories: action,
      onRemoveNormative: action,
      addFile: action,
      dropAttachment: action,
    });
    onEvents(CalverinEvents.onLogout, () => this.reset());
  }

  /** Something has been entered, which closing would lose. */
  get hasChanges(): boolean {
    const { title, description, dueDate, assignUser, categoryIds, attachments } = this;
    const isFilled = title.trim() || description.trim() || dueDate || assignUser;
    return Boolean(isFilled || categoryIds.length || attachments.length);
  }

  /** The task is being created. */
  get isButtonLoading(): boolean {
    return this.isLoading;
  }

  get isDisabledActions(): boolean {
    return this.isLoading || !this.hasChanges;
  }

  get projectId(): string | null {
    return this.actions?.projectId ?? null;
  }

  get canAssignUser(): boolean {
    return Acl.hasAccessByPath(PolicyType.task_assignUser, this.getAncestry(), { isOwn: true });
  }

  get canCreateAttachment(): boolean {
    return Acl.hasAccessByPath(PolicyType.attachment_create, this.getAncestry());
  }

  showModal(actions: ShortTaskActions): void {
    this.actions = actions;
    this.taskId = MongoId.create();
    this.reset();
    void this.initUsers();
    this.endDraft = this.keepDraft();
    this.open();
    this.subscriptions.onShow();
  }

  override close(): void {
    if (!this.isOpen) return;
    super.close();
    this.endDraft();
    this.readings.drop();
    this.subscriptions.onHide();
  }

  /** Closes without asking. */
  onClose = (): void => this.close();

  async initUsers(): Promise<void> {
    const users = await listUsers();
    runInAction(() => (this.users = users));
  }

  onChangeTitle(text: string): void {
    this.title = text;
  }

  onChangeDescription(text: string): void {
    this.description = text;
  }

  onChangeDueDate(date: Date | null, isWrong = false): void {
    this.dueDate = date;
    this.isDueDateWrong = isWrong;
  }

  onSelectUser([id]: readonly string[]): void {
    const user = this.users.find((each) => each.id === id);
    this.assignUser = user ? UserMapper.toSingleSelectionViewDto(user) : null;
  }

  onChangeCategories(change: ListChange): Promise<boolean> {
    const ids = change(this.categoryIds);
    this.categoryIds = ids;
    this.selectedCategories = this.selectedCategories.filter(({ id }) => ids.includes(id));
    return tryAction(async () => {
      const isWanted = this.readings.next();
      const categories = await DomainContextProvider.queryByType(ObjectType.CATEGORY).getByIds(ids);
      if (isWanted()) runInAction(() => (this.selectedCategories = categories));
    });
  }

  async onSelectNormative([id]: readonly string[]): Promise<void> {
    if ((this.title || this.description) && !(await this.confirmReplacing())) return;
    const { showing, title, description } = this;
    await (this.templateReading = tryAction(async () => {
      const normative = await DomainContextProvider.queryByType(ObjectType.NORMATIVE).getById(id);
      if (!normative || showing !== this.showing) return;
      const texts = fillFromNormative(normative);
      runInAction(() => {
        this.normative = normative;
        // What the user has typed since he chose it stays.
        if (this.title === title) this.title = texts.title;
        if (this.description === description) this.description = texts.description;
      });
    }));
  }

  /** Takes away what the template has filled in, but no text that the user has changed since. */
  onRemoveNormative(): void {
    if (!this.normative) return;
    const { title, description } = fillFromNormative(this.normative);
    this.normative = null;
    if (this.title === title) this.title = '';
    if (this.description === description) this.description = '';
  }

  async addAttachments(chosen: readonly File[]): Promise<void> {
    const { showing } = this;
    for (const file of chosen) {
      const same = await Promise.all(
        // A file that cannot be read must not keep out those after it.
        this.attachments.flatMap((added) => (added.file ? isSameFile(file, added.file).catch(() => false) : [])),
      );
      if (showing !== this.showing) return;
      if (same.includes(true)) {
        notify('info', words.text('attachments.alreadyUploaded', escapeHtml(file.name)));
        continue;
      }
      const upload = AttachmentUtils.getObjectToUpload(file);
      // Long done when the user has filled in the rest.
      void upload.updateLocation();
      this.addFile({ name: file.name, url: FileUtils.createObjectUrl(file), upload, file });
    }
  }

  /** If the phone has not found its place when the task is created, the upload queue goes on looking. */
  async onTakePhoto(): Promise<void> {
    const { showing } = this;
    const photo = await takePhoto();
    if (typeof photo !== 'string' || showing !== this.showing) return;
    // At once: the user may note the task somewhere else.
    await GeolocationUtils.addGeolocationFromDevice(this.addPhoto(photo));
    // The draft takes the place.
    runInAction(() => (this.attachments = [...this.attachments]));
  }

  dropAttachment(id: string): void {
    const dropped = this.attachments.find((file) => file.id === id);
    if (dropped) URL.revokeObjectURL(dropped.url);
    this.attachments = this.attachments.filter((file) => file !== dropped);
  }

  onCreateClick = (): Promise<void> => this.create(this.actions?.onCreate);

  onCreateAndOpenClick = (): Promise<void> => this.create(this.actions?.onCreateAndOpen);

  getValuesToCreate(): NewTask {
    const {
      docTitle = '',
      docDescription = '',
      docNumber = '',
    } = this.normative ? fillFromNormative(this.normative) : {};
    return {
      id: this.taskId,
      title: this.title,
      description: this.description,
      categoryIds: [...this.categoryIds],
      ...{ docTitle, docDescription, docNumber },
      assignUsers: this.assignUser && [this.assignUser.id],
      // The whole day may still be used.
      dueDate: this.dueDate && endOfDay(this.dueDate).getTime(),
      attachments: this.attachments,
    };
  }

  /**
   * A phone may end the app while its camera is open. Another project has other people and categories, and does not get
   * the draft.
   */
  private keepDraft(): Release {
    return keepWriting(`new issue ${this.projectId}`, {
      getText: () => (this.hasChanges ? this.toDraft() : ''),
      restore: (text) => this.restore(JSON.parse(text) as Draft),
    });
  }

  private toDraft(): string {
    const { title, description, assignUser, categoryIds, dueDate, attachments } = this;
    const normative = this.normative && EntityMapper.toPlainObject(this.normative);
    const photos = attachments.flatMap(({ file, url, upload: { latitude, longitude } }) =>
      file ? [] : [{ url, latitude, longitude }],
    );
    const lacksFiles = attachments.some(({ file }) => file);
    return JSON.stringify({ title, description, assignUser, categoryIds, dueDate, normative, photos, lacksFiles });
  }

  private async restore({
    title,
    description,
    assignUser,
    categoryIds,
    dueDate,
    normative,
    photos,
    lacksFiles,
  }: Draft): Promise<void> {
    const { showing } = this;
    runInAction(() => {
      this.title ||= title;
      this.description ||= description;
      this.assignUser ??= assignUser;
      this.dueDate ??= dueDate ? new Date(dueDate) : null;
      this.normative ??= normative && EntityMapper.toDomainEntity(Normative, normative);
    });
    if (categoryIds.length) void this.onChangeCategories((chosen) => [...new Set([...categoryIds, ...chosen])]);
    for (const { url, ...place } of photos) {
      const [isMissing] = await fileAnswer((callback) => FileApi.getMeta(url, callback));
      if (showing !== this.showing) return;
      // A phone that is short of room may have removed it.
      if (isMissing) lacksFiles = true;
      // The user may be somewhere else by now.
      else Object.assign(this.addPhoto(url, false), place);
    }
    // The photos may lie below the screen, and be weeks old.
    notify('info', words.key(lacksFiles ? 'edit-task.restoredWithoutFiles' : 'edit-task.restored'), RETURNED);
  }

  private addPhoto(address: string, locate = true): ObjectToUpload {
    const upload = AttachmentUtils.getObjectToUpload(address);
    this.addFile({ name: upload.originalName, url: address, upload, locate });
    return upload;
  }

  private addFile(file: Omit<ChosenFile, 'id'>): void {
    this.attachments = [...this.attachments, { ...file, id: MongoId.create() }];
  }

  private async create(send: Create | undefined): Promise<void> {
    if (this.isDisabledActions) return;
    if (this.isDueDateWrong) return notify('error', 'datePicker.error.currentFormatError');
    const { showing } = this;
    this.setIsLoading(true);
    await this.templateReading;
    if (showing !== this.showing) return;
    const isCreated = await send?.(this.getValuesToCreate());
    if (showing !== this.showing) return;
    this.setIsLoading(false);
    if (isCreated) this.close();
  }

  private confirmReplacing(): Promise<boolean> {
    const [title, message] = [
      words.text('select-normative.confirmWarning.title'),
      words.text('select-normative.confirmWarning.description'),
    ];
    const labels = {
      confirmLabel: translate.getTranslate('confirm.yes'),
      cancelLabel: translate.getTranslate('confirm.no'),
    };
    return ConfirmDialog(title, message, { ...labels, isAlert: true }).then(
      () => true,
      () => false,
    );
  }

  private getAncestry(): string {
    return this.actions?.getCurrentAncestry() ?? '';
  }

  private reset(): void {
    this.close();
    for (const { id } of this.attachments) this.dropAttachment(id);
    this.showing++;
    this.setIsLoading(false);
    this.title = this.description = '';
    this.isDueDateWrong = false;
    this.dueDate = this.assignUser = this.normative = null;
    this.categoryIds = this.selectedCategories = [];
    this.users = [];
  }
}
