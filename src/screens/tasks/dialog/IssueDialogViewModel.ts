import { action, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { followEvents, onlyIf } from '~/kernel/base/followEvents';
import { makeLogger } from '~/kernel/base/makeLogger';
import { onEvents } from '~/kernel/base/onEvents';
import { whileShown } from '~/kernel/base/whileShown';
import { notify } from '~/kernel/ports/notify';
import { ErrorReporterModule } from '~/kernel/reporting/ErrorReporterModule';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { logFailure } from '~/server/rest/failures/logFailure';
import { showFailure } from '~/server/rest/failures/showFailure';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { Update } from '~/data/core/CRUDRepository';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Task } from '~/entities/task/Task';
import type { User } from '~/entities/user/User';
import { ProjectUtils } from '~/offline-store/project-tree/ProjectUtils';
import { type DialogParams, DialogViewModel } from '~/components/view-models/DialogViewModel';
import { AppStoreModEvents } from '~/vocabulary/events/AppStoreModeEvents';
import { AssignmentEvents } from '~/vocabulary/events/entities/AssignmentEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { CategoriesEvents } from '~/vocabulary/events/entities/CategoriesEvents';
import { FavoriteEvents } from '~/vocabulary/events/entities/FavoriteEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { RIGHTS_EVENTS } from '~/vocabulary/events/RIGHTS_EVENTS';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { ItemChanges } from '~/vocabulary/payloads';
import { TaskState } from '~/vocabulary/TaskState';
import { TaskCommentFlatSelectionPresenter } from '../comments/TaskCommentFlatSelectionPresenter';
import { TaskDocumentLazySelectionPresenter } from '../documents/TaskDocumentLazySelectionPresenter';
import { TaskFilesFlatSelectionPresenter } from '../files/TaskFilesFlatSelectionPresenter';
import { TaskActivityModule } from '../history/TaskActivityModule';
import { listUsers } from '../listUsers';
import { TaskFieldForceChecker } from '../required/TaskFieldForceChecker';
import { TaskUtils } from '../TaskUtils';
import { FavoriteMark } from './FavoriteMark';
import { NO_FIELDS, readTaskFields, type TaskFields, toPlainFields } from './TaskFields';
import { NO_RIGHTS, readTaskRights, type TaskRights } from './TaskRights';
import { UnannouncedEdits } from './UnannouncedEdits';
import { UnsavedTexts } from './UnsavedTexts';
import { words } from './words';

export interface IssueDialogParams extends DialogParams {
  /** Called with the task when the user closes the dialog or the task is gone, but not when another page takes over. */
  onClose?: (task: Task | null) => void;
}

export type TaskChanges = Omit<Update<Task>, 'id'>;

/** Addresses of pages that open over the dialog and lead back to it. */
const RELATED_PAGES = ['_kv_page1', 'show-task-attach-preview', 'task-contract-popup', 'task-job-type-popup'];
const OWN_PAGE = 'edit-task';

const { onUpdated, onDeleted } = ProjectTaskEvents;
const { onUserAfterDeleted, onUserUpdated } = UserEntriesEvents;
const { beforeRemove, onPlanUpdated, onProjectUpdated } = ProjectEntriesEvents;
const logger = makeLogger('task-dialog-view-model');

const tasks = () => DomainContextProvider.queryByType(ObjectType.TASK);

/**
 * The task dialog. Each change is sent as the user makes it and is shown at once; everything else on the screen follows the
 * server's events. While another page covers the dialog it is hidden: it keeps its task, and reads it again when it returns.
 */
export class IssueDialogViewModel extends DialogViewModel<IssueDialogParams> {
  private static instance?: IssueDialogViewModel;

  task: Task | null = null;
  taskFields: TaskFields = NO_FIELDS;
  rights: TaskRights = NO_RIGHTS;
  /** The choice of the user fields. */
  users: readonly User[] = [];
  currentTabIndex = 0;
  /** Known before the task itself is read. */
  shownId?: string;
  /** Changes with each opened task, so that nothing that the screen remembers reaches the next one. */
  openingNumber = 0;
  readonly favorite = new FavoriteMark();
  readonly files = new TaskFilesFlatSelectionPresenter({
    onCloseRelatedPages: (tabIndex) => this.onCloseRelatedPages(tabIndex),
  });
  /** Opened and closed by its tab. */
  readonly documents = new TaskDocumentLazySelectionPresenter();
  readonly history = new TaskActivityModule();
  readonly comments = new TaskCommentFlatSelectionPresenter();

  /** Who opened the dialog: a save may fail only after that user has logged out. */
  private userId: string | null = null;
  private isOwnTask = false;
  private edits = new UnannouncedEdits();
  private readonly unsaved = new UnsavedTexts();
  /** Events of the task that are not in `taskFields` yet. */
  private news: ItemChanges<'task'>[] = [];
  private readonly openings = latestOnly();
  private readonly readings = latestOnly();
  private isCurrent = () => false;

  /** Also while the dialog is hidden: an edit counts as unannounced until its event has come. */
  private readonly collecting = whileShown(() => [
    onEvents(onUpdated, (changes) => {
      if (changes.id === this.shownId) this.news.push(changes);
    }),
  ]);
  private readonly subscriptions = whileShown(() => [
    followEvents(
      [
        onlyIf(onUpdated, ({ id }) => id === this.shownId),
        onlyIf(onPlanUpdated, (changes) => changes?.id === this.task?.planId),
        ...[onProjectUpdated, onUserAfterDeleted, onUserUpdated],
        ...Object.values(CategoriesEvents),
      ],
      () => this.reread(),
    ),
    followEvents([onUserAfterDeleted, onUserUpdated, ...Object.values(AssignmentEvents)], () => this.initUsers()),
    followEvents(Object.values(FavoriteEvents), () => this.favorite.initFavorite()),
    followEvents([beforeRemove, ...RIGHTS_EVENTS], () => this.checkParent()),
    onEvents(
      [...RIGHTS_EVENTS, AppStoreModEvents.onModeSet, AssignmentEvents.onUpdatedForMe, AssignmentEvents.onDeletedForMe],
      () => this.updateAcl(),
    ),
    onEvents(onDeleted, (ids) => {
      if (this.shownId && ids[this.shownId]) this.onTaskRemoved();
    }),
    onEvents(RouteEvents.changed, (address) => this.followRoute(address)),
  ]);

  constructor() {
    super();
    makeObservable(this, {
      task: observableRef,
      taskFields: observableRef,
      rights: observableRef,
      users: observableRef,
      currentTabIndex: observable,
      openingNumber: observable,
      setCurrentTabIndex: action,
      updateAcl: action,
      showDialog: action,
    });
    // Also while the dialog is hidden: it must not return for the next user.
    onEvents(CalverinEvents.onLogout, () => {
      this.clear();
      this.unsaved.clear();
    });
  }

  static getInstance(): IssueDialogViewModel {
    return (IssueDialogViewModel.instance ??= new IssueDialogViewModel());
  }

  /** Opens the dialog, still without a task. */
  showDialog(): void {
    this.clear();
    this.openingNumber++;
    this.userId = CurrentUser.getUserId();
    this.collecting.onShow();
    this.open();
  }

  async initData(taskId: string, params: IssueDialogParams = {}): Promise<void> {
    const isCurrent = (this.isCurrent = this.openings.next());
    this.setIsLoading(true);
    this.initParams(params);
    this.shownId = taskId;
    try {
      await awaitStartContexts();
      const task = await tasks().getById(taskId);
      const isOwn = await EntityUtils.isOwn(task);
      if (!isCurrent()) return;
      if (!task) return this.onTaskRemoved();
      this.isOwnTask = isOwn;
      void this.initUsers();
      this.openTabs(task);
      await this.show(task);
    } catch (failure) {
      if (!isCurrent()) return;
      showFailure(failure);
      return this.close();
    }
    if (!isCurrent()) return;
    this.setIsLoading(false);
    this.sendUnsaved();
    if (this.news.length) await this.reread();
  }

  override open(): void {
    super.open();
    this.subscriptions.onShow();
    // A hidden dialog has missed the events.
    void this.reread();
  }

  /** Lets another page stand in front. */
  hide(): void {
    saveFocusedField();
    this.subscriptions.onHide();
    super.close();
  }

  override close(): void {
    const { task, params } = this;
    this.dismiss();
    params.onClose?.(task);
  }

  /** Closes the dialog for a page that takes its place. */
  dismiss(): void {
    if (this.isOpen) this.hide();
    this.collecting.onHide();
    this.openings.drop();
    this.readings.drop();
    this.setIsLoading(false);
    this.setCurrentTabIndex(0);
    for (const tab of this.listTabs()) tab.close();
    runInAction(() => (this.task = null));
    this.initParams({});
    this.shownId = undefined;
    this.edits = new UnannouncedEdits();
    this.news = [];
  }

  /** The task with the edits that its fields show already. */
  getEditedTask(): Task | null {
    return this.task && this.edits.applyTo(this.task);
  }

  /** The user wants to leave the task. */
  onCloseDialog = async (): Promise<void> => {
    saveFocusedField();
    const { isCurrent } = this;
    const task = this.getEditedTask();
    if (!task) return this.close();
    // By the time of the answer, another task may be open.
    await TaskFieldForceChecker.onNavClick(task, () => isCurrent() && this.close());
  };

  /** For a page that stood in front of the dialog. Call it when the address is again the one under the dialog. */
  onCloseRelatedPages = (tabIndex: number): void => {
    this.setCurrentTabIndex(tabIndex);
    this.open();
  };

  setCurrentTabIndex(index: number): void {
    this.currentTabIndex = index;
  }

  /** Returns false if the server has refused the changes. The dialog then shows the former values again. */
  async updateTask(changes: TaskChanges): Promise<boolean> {
    const { task, userId, edits, isCurrent } = this;
    if (!task) return false;
    const edit = edits.add(changes);
    void this.show(task);
    try {
      const updated = await DomainContextProvider.controllerByType(ObjectType.TASK).updateTask(task.id, changes);
      edit.accept();
      ErrorReporterModule.captureMessage(updated);
      return true;
    } catch (failure) {
      edit.refuse();
      logger.error(`can't update task field: ${JSON.stringify(changes)}`);
      showFailure(failure, words.key('issueDialog.error.update'));
      if (isCurrent() && this.task) void this.show(this.task);
      else {
        this.unsaved.keep({ userId, former: task, changes });
        this.sendUnsaved();
      }
      return false;
    }
  }

  updateTaskField = <Name extends keyof TaskChanges>(field: Name, value: TaskChanges[Name]): Promise<boolean> =>
    this.updateTask({ [field]: value });

  updateTaskState = (state: TaskState): Promise<boolean> => {
    const isFirstVerified = state === TaskState.VERIFIED && !this.taskFields.completeDate;
    return this.updateTask(isFirstVerified ? { state, completeDate: Date.now() } : { state });
  };

  async initUsers(): Promise<void> {
    const users = await listUsers();
    runInAction(() => (this.users = users));
  }

  updateAcl(): void {
    this.rights = this.task ? readTaskRights(this.task, this.isOwnTask) : NO_RIGHTS;
  }

  private async reread(): Promise<void> {
    const { isCurrent } = this;
    if (!this.task || this.isLoading) return;
    const news = [...this.news];
    let task: Task | undefined;
    try {
      task = await tasks().getById(this.task.id);
    } catch (failure) {
      // The next event reads it again.
      return logFailure('the task in the dialog could not be read again', failure);
    }
    if (!isCurrent()) return;
    // It may have been removed while the dialog was hidden.
    if (!task) return this.onTaskRemoved();
    this.news.splice(0, news.length);
    for (const changes of news) this.edits.announce(changes);
    for (const tab of this.listTabs()) tab.setTask(task);
    await this.show(task);
  }

  /** Shows what the task itself holds at once, and the names of other entities as soon as they are read. */
  private async show(task: Task): Promise<void> {
    const isNewest = this.readings.next();
    const edited = this.edits.applyTo(task);
    runInAction(() => {
      this.task = task;
      this.taskFields = { ...this.taskFields, ...toPlainFields(edited) };
      this.updateAcl();
    });
    const fields = await readTaskFields(edited, this.taskFields);
    if (isNewest()) runInAction(() => (this.taskFields = fields));
  }

  /** Saves the texts that could not be saved when the user left this task the last time. */
  private sendUnsaved(): void {
    const texts = this.task && !this.isLoading && this.unsaved.take(this.task);
    if (texts) void this.updateTask(texts);
  }

  private async checkParent(): Promise<void> {
    const { task, isCurrent } = this;
    if (!task) return;
    const parentId = TaskUtils.getParentId(task);
    const isThere = parentId && (await ProjectUtils.isParentExist(parentId));
    if (isCurrent() && !isThere) this.onTaskRemoved();
  }

  private onTaskRemoved(): void {
    notify('info', words.key('issueDialog.event.remove'));
    this.close();
  }

  private followRoute(address: string): void {
    if (RELATED_PAGES.some((page) => address.includes(page))) this.hide();
    else if (!address.includes(OWN_PAGE)) this.dismiss();
  }

  /** These load by themselves: a long history must not hold the fields back. */
  private openTabs(task: Task): void {
    this.favorite.follow(PathUtils.getEntityPath(task));
    for (const tab of [this.comments, this.history, this.files]) tab.open(task);
    this.documents.setTask(task);
  }

  /** A closed dialog keeps its texts, so that they stay while it fades out. */
  private clear(): void {
    this.dismiss();
    for (const tab of this.listTabs()) tab.setTask(null);
    runInAction(() => {
      this.taskFields = NO_FIELDS;
      this.users = [];
    });
  }

  private listTabs() {
    return [this.comments, this.files, this.documents, this.history];
  }
}

/** A field saves its text when it loses the focus, which an element that is removed does not report. */
function saveFocusedField(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
}
