import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { Broadcast } from '~/kernel/base/Broadcast';
import { ClientException } from '~/kernel/base/ClientException';
import { followEvents, onlyIf } from '~/kernel/base/followEvents';
import { makeLogger } from '~/kernel/base/makeLogger';
import { onEvents } from '~/kernel/base/onEvents';
import { whileShown } from '~/kernel/base/whileShown';
import { askBeforeLeaving } from '~/kernel/dom/askBeforeLeaving';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import { ErrorReporterModule } from '~/kernel/reporting/ErrorReporterModule';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { logFailure } from '~/server/rest/failures/logFailure';
import { mayArriveLater } from '~/server/rest/failures/mayArriveLater';
import type { RequestFailure } from '~/server/rest/failures/RequestFailure';
import { showFailure } from '~/server/rest/failures/showFailure';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { whenServerAnswers } from '~/server/session/whenServerAnswers';
import type { Update } from '~/data/core/CRUDRepository';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import { labelOf } from '~/data/queue/labelOf';
import { withTexts } from '~/data/queue/withTexts';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Task } from '~/entities/task/Task';
import type { User } from '~/entities/user/User';
import { Notify } from '~/components/notices/Notify';
import type { ListChange } from '~/components/selection/ListChange';
import { type DialogParams, DialogViewModel } from '~/components/view-models/DialogViewModel';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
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
import { TaskState } from '~/vocabulary/TaskState';
import { TaskCommentFlatSelectionPresenter } from '../comments/TaskCommentFlatSelectionPresenter';
import { TaskDocumentLazySelectionPresenter } from '../documents/TaskDocumentLazySelectionPresenter';
import { TaskFilesFlatSelectionPresenter } from '../files/TaskFilesFlatSelectionPresenter';
import { TaskActivityModule } from '../history/TaskActivityModule';
import { listUsers } from '../listUsers';
import { TaskFieldForceChecker } from '../required/TaskFieldForceChecker';
import { FavoriteMark } from './FavoriteMark';
import { dropRemoved, NO_FIELDS, readTaskFields, type TaskFields, toPlainFields } from './TaskFields';
import { NO_RIGHTS, readTaskRights, type TaskRights } from './TaskRights';
import { TaskOpening } from './TaskOpening';
import { isTypedText, UnsavedTexts } from './UnsavedTexts';
import { words } from './words';

export interface IssueDialogParams extends DialogParams {
  /**
   * Called with the task, as the dialog showed it, when the user closes the dialog or the task is gone, but not when
   * another page takes over.
   */
  onClose?: (task: Task | null) => void;
}

export type TaskChanges = Omit<Update<Task>, 'id'>;

/** Addresses of pages that open over the dialog and lead back to it. */
const RELATED_PAGES = ['_kv_page1', 'show-task-attach-preview', 'task-contract-popup', 'task-job-type-popup'];
const OWN_PAGE = 'edit-task';

const { onCreated, onUpdated, onDeleted } = ProjectTaskEvents;
const { onUserAfterDeleted, onUserUpdated } = UserEntriesEvents;
const { beforeRemove, onPlanUpdated, onProjectUpdated } = ProjectEntriesEvents;
const logger = makeLogger('task-dialog-view-model');

const tasks = () => DomainContextProvider.queryByType(ObjectType.TASK);

/** What the notice of a lost click is about. */
const lossOf = ({ id }: Task, changes: TaskChanges) => `loss ${id} ${Object.keys(changes)[0]}`;

function reasonOf(failure: RequestFailure): string {
  if (RequestUtils.isLostConnectionError(failure)) return 'system.checkServConn';
  // Somebody has archived the issue meanwhile, and the failure's own text is for developers.
  if (failure instanceof ClientException) return 'commandQueue.deleted';
  return failure.message || 'system.errorHttpParse';
}

/**
 * The task dialog. Each change is sent as the user makes it and is shown at once; everything else on the screen follows
 * the server's events. While another page covers the dialog it is hidden: it keeps its task, and reads it again when it
 * returns.
 */
export class IssueDialogViewModel extends DialogViewModel<IssueDialogParams> {
  private static instance?: IssueDialogViewModel;

  taskFields: TaskFields = NO_FIELDS;
  rights: TaskRights = NO_RIGHTS;
  /** The users that the fields for people offer. */
  users: readonly User[] = [];
  currentTabIndex = 0;
  /** Changes with each opened task, so that nothing that the screen remembers reaches the next one. */
  openingNumber = 0;
  /** The dialog stands on the page whose address names the task, not over another one. */
  isOnOwnPage = false;
  readonly favorite = new FavoriteMark();
  readonly files = new TaskFilesFlatSelectionPresenter({
    onCloseRelatedPages: (tabIndex) => this.onCloseRelatedPages(tabIndex),
  });
  /** Opened and closed by its tab. */
  readonly documents = new TaskDocumentLazySelectionPresenter();
  readonly history = new TaskActivityModule();
  readonly comments = new TaskCommentFlatSelectionPresenter();

  /** The task that the user has not left yet, also while another page covers the dialog. */
  opening?: TaskOpening;
  /** By user: they outlast the session, and wait for the next one of their user. */
  private readonly allUnsaved = new Map<string | null, UnsavedTexts>();
  /** A stalled connection may hold them for a minute. A page that is closed meanwhile takes them along. */
  private textsOnTheirWay = 0;
  private readonly readings = latestOnly();

  private readonly subscriptions = whileShown(() => [
    followEvents(
      [
        // What was created without a connection gets its number later.
        onlyIf([onCreated, onUpdated], ({ id }) => id === this.shownId),
        onlyIf(onPlanUpdated, (changes) => changes?.id === this.task?.planId),
        ...[onProjectUpdated, onUserAfterDeleted, onUserUpdated],
        ...Object.values(CategoriesEvents),
      ],
      () => this.reread(),
    ),
    followEvents([onUserAfterDeleted, onUserUpdated, ...Object.values(AssignmentEvents)], () => this.initUsers()),
    followEvents(Object.values(FavoriteEvents), () => this.favorite.initFavorite()),
    followEvents([beforeRemove, ...RIGHTS_EVENTS], () => this.checkPresence()),
    onEvents(
      [...RIGHTS_EVENTS, AppStoreModeEvents.onSet, AssignmentEvents.onUpdatedForMe, AssignmentEvents.onDeletedForMe],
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
      opening: observableRef,
      task: computed,
      taskFields: observableRef,
      rights: observableRef,
      users: observableRef,
      currentTabIndex: observable,
      openingNumber: observable,
      isOnOwnPage: observable,
      setCurrentTabIndex: action,
      updateAcl: action,
      showDialog: action,
    });
    // Also while the dialog is hidden: it must not return for the next user.
    onEvents(CalverinEvents.onLogout, () => this.clear());
    askBeforeLeaving(() => this.textsOnTheirWay > 0 || this.unsaved.listTasks().length > 0);
    // Also while another page covers the dialog: the user may work on a plan for hours.
    whenServerAnswers(() => this.sendUnsaved());
  }

  static getInstance(): IssueDialogViewModel {
    return (IssueDialogViewModel.instance ??= new IssueDialogViewModel());
  }

  get task(): Task | null {
    return this.opening?.task ?? null;
  }

  /** Known before the task itself is read. */
  get shownId(): string | undefined {
    return this.opening?.taskId;
  }

  /** Opens the dialog, still without a task. */
  showDialog(): void {
    this.clear();
    this.openingNumber++;
    this.open();
  }

  async initData(taskId: string, params: IssueDialogParams = {}): Promise<void> {
    this.setIsLoading(true);
    this.initParams(params);
    const opening = new TaskOpening(taskId);
    this.replaceOpening(opening);
    const isCurrent = () => opening === this.opening;
    try {
      await awaitStartContexts();
      const task = await tasks().getById(taskId);
      if (!isCurrent()) return;
      if (!task) {
        if (OnlineCheck.isAnswering()) return this.onTaskRemoved();
        // A phone that is offline lacks what colleagues have made since, which a link or a push notice may name.
        notify('error', 'system.checkServConn');
        return this.close();
      }
      void this.initUsers();
      this.openTabs(task);
      this.unsaved.reveal(taskId, (texts) => this.addEdit(opening, texts).takeBack);
      [opening.isOwn] = await Promise.all([EntityUtils.isOwn(task), this.show(task)]);
    } catch (failure) {
      if (!isCurrent()) return;
      showFailure(failure);
      return this.close();
    }
    if (!isCurrent()) return;
    this.updateAcl();
    this.setIsLoading(false);
    this.sendUnsaved();
    if (opening.news.length) await this.reread();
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

  /** Returns what shows this task again as it was opened, also after the dialog has shown others. */
  remember(): () => void {
    const { shownId, params } = this;
    return () => {
      if (shownId && shownId !== this.shownId) {
        this.showDialog();
        void this.initData(shownId, params);
        return;
      }
      this.initParams(params);
      if (!this.isOpen) this.open();
    };
  }

  override close(): void {
    const { params } = this;
    const task = this.getEditedTask();
    this.dismiss();
    params.onClose?.(task);
  }

  /** Closes the dialog for a page that takes its place. */
  dismiss(): void {
    if (this.isOpen) this.hide();
    this.replaceOpening();
    this.readings.drop();
    this.setIsLoading(false);
    this.setCurrentTabIndex(0);
    for (const tab of this.listTabs()) tab.close();
    this.initParams({});
  }

  /** The task with the edits that its fields show already. */
  getEditedTask(): Task | null {
    return this.opening?.editedTask ?? null;
  }

  /** The user wants to leave the task. */
  onCloseDialog = async (): Promise<void> => {
    saveFocusedField();
    const { opening } = this;
    const task = this.getEditedTask();
    if (!task) return this.close();
    // By the time of the answer, another task may be open.
    await TaskFieldForceChecker.onNavClick(task, () => opening === this.opening && this.close());
  };

  /** For a page that stood in front of the dialog. Call it when the address is again the one under the dialog. */
  onCloseRelatedPages = (tabIndex: number): void => {
    this.setCurrentTabIndex(tabIndex);
    this.open();
  };

  setCurrentTabIndex(index: number): void {
    this.currentTabIndex = index;
  }

  /**
   * Returns false if the server has refused the changes. The dialog then shows the former values again. `sent` is given
   * where the write must find out its values by itself.
   */
  async updateTask(changes: TaskChanges, sent = changes): Promise<boolean> {
    const { opening } = this;
    const task = opening?.task;
    if (!task) return false;
    this.getUnsaved(opening.userId).replace(task.id, changes);
    const { edit, takeBack } = this.addEdit(opening, changes);
    void this.show(task);
    const texts = Number(isTypedText(changes));
    this.textsOnTheirWay += texts;
    try {
      const updated = await DomainContextProvider.controllerByType(ObjectType.TASK).updateTask(task.id, sent);
      edit.accept(updated);
      // The user has clicked again.
      Notify.close(lossOf(task, changes));
      if (sent !== changes && opening === this.opening) void this.show(opening.task!);
      ErrorReporterModule.captureMessage(updated);
      return true;
    } catch (failure) {
      logger.error(`can't update task field: ${JSON.stringify(changes)}`);
      const isText = isTypedText(changes);
      const mayArrive = mayArriveLater(failure);
      const isLost = isText ? !mayArrive : RequestUtils.isLostConnectionError(failure);
      // The next user must not read the issue's name.
      if (isLost && CurrentUser.itsMe(opening.userId)) this.tellOfLoss(task, changes, failure as RequestFailure);
      else showFailure(failure, words.key('issueDialog.error.update'));
      const isLeft = opening !== this.opening;
      // The user may have typed another one.
      const isKept = isText && mayArrive && edit.isLast();
      // Without a connection, the text stays in its field until it can be sent.
      if (isLeft || !isKept) takeBack();
      if (isKept) this.getUnsaved(opening.userId).keep({ former: task, changes, takeBack });
      if (isLeft) this.sendUnsaved();
      return false;
    } finally {
      this.textsOnTheirWay -= texts;
    }
  }

  updateTaskField = <Name extends keyof TaskChanges>(field: Name, value: TaskChanges[Name]): Promise<boolean> =>
    this.updateTask({ [field]: value });

  changeList = (field: 'assignUsers' | 'categoryIds' | 'mailingList', change: ListChange): Promise<boolean> =>
    this.updateTask({ [field]: change(this.getEditedTask()?.[field] ?? []) }, { [field]: change });

  updateTaskState = (state: TaskState): Promise<boolean> => {
    const isFirstVerified = state === TaskState.VERIFIED && !this.taskFields.completeDate;
    return this.updateTask(isFirstVerified ? { state, completeDate: Date.now() } : { state });
  };

  async initUsers(): Promise<void> {
    const users = await listUsers();
    runInAction(() => (this.users = users));
  }

  updateAcl(): void {
    this.rights = this.opening?.task ? readTaskRights(this.opening.task, this.opening.isOwn) : NO_RIGHTS;
  }

  /**
   * Names the task, and has the text that the server has refused. A silent connection counts as lost after a minute,
   * and the user may look elsewhere by then.
   */
  private tellOfLoss(task: Task, changes: TaskChanges, failure: RequestFailure): void {
    const { title, description } = task;
    const label = labelOf({ title, description });
    const reason = translateText(reasonOf(failure));
    const text = label
      ? translateText('commandQueue.refusedItem', escapeHtml(label), reason)
      : translateText('commandQueue.refused', reason);
    if (isTypedText(changes)) return notify('error', withTexts(text, changes, label), UNTIL_CLOSED);
    const about = lossOf(task, changes);
    notify('error', text, { ...UNTIL_CLOSED, about });
    Broadcast.one(CalverinEvents.onLogout, () => Notify.close(about));
  }

  /** The fields show the changes with the next `show`. */
  private addEdit(opening: TaskOpening, changes: TaskChanges) {
    const edit = opening.edits.add(changes);
    const takeBack = () => {
      edit.refuse();
      if (opening === this.opening) void this.show(opening.task!);
    };
    return { edit, takeBack };
  }

  private replaceOpening(opening?: TaskOpening): void {
    this.opening?.end();
    runInAction(() => (this.opening = opening));
  }

  private async reread(): Promise<void> {
    const { opening } = this;
    if (!opening?.task || this.isLoading) return;
    const news = [...opening.news];
    let task: Task | undefined;
    try {
      task = await tasks().getById(opening.taskId);
    } catch (failure) {
      // The next event reads it again.
      return logFailure('the task in the dialog could not be read again', failure);
    }
    if (opening !== this.opening) return;
    // The task may have been removed while the dialog was hidden.
    if (!task) return this.onTaskRemoved();
    opening.announce(news);
    // Marks are found by the path. A phone shows a move before the server knows the new path, and again once it does.
    const isMoved = task.ancestry !== opening.task.ancestry || news.some(({ ancestry }) => ancestry);
    if (isMoved) this.favorite.follow(PathUtils.getEntityPath(task));
    for (const tab of this.listTabs()) tab.setTask(task);
    await this.show(task);
    // The connection may have returned while another page was in front.
    this.sendUnsaved();
  }

  /** Shows what the task itself holds at once, and the names of other entities as soon as they are read. */
  private async show(task: Task): Promise<void> {
    const isNewest = this.readings.next();
    const { opening } = this;
    if (!opening) return;
    const edited = opening.edits.applyTo(task);
    runInAction(() => {
      opening.task = task;
      this.taskFields = { ...this.taskFields, ...toPlainFields(edited), ...dropRemoved(this.taskFields, edited) };
      this.updateAcl();
    });
    const fields = await readTaskFields(edited, this.taskFields);
    if (isNewest()) runInAction(() => (this.taskFields = fields));
  }

  private get unsaved(): UnsavedTexts {
    return this.getUnsaved(CurrentUser.getUserId());
  }

  private getUnsaved(userId: string | null): UnsavedTexts {
    const texts = this.allUnsaved.get(userId) ?? new UnsavedTexts();
    this.allUnsaved.set(userId, texts);
    return texts;
  }

  /**
   * Saves the texts that could not be saved before, also those of tasks that the user has left. Returns whether there
   * are any.
   */
  private sendUnsaved(): boolean {
    const ids = this.unsaved.listTasks();
    for (const id of ids) void this.sendTextsOf(id);
    return ids.length > 0;
  }

  /** Reads the task again first: what colleagues have entered during the gap must stay, and no event has told of it. */
  private async sendTextsOf(id: string): Promise<void> {
    try {
      const task = await tasks().readAgain(id);
      const isShown = id === this.shownId;
      // A task that is being opened sends them itself.
      if (!task || !this.unsaved.has(id) || (isShown && this.isLoading)) return;
      if (isShown) void this.show(task);
      const texts = this.unsaved.take(task, (text) =>
        notify('warning', words.text('issueDialog.event.replaced', escapeHtml(text)), UNTIL_CLOSED),
      );
      // One by one, so that each can be replaced by what the user types next.
      for (const [name, text] of Object.entries(texts)) {
        void (isShown ? this.updateTask({ [name]: text }) : this.updateLeft(task, { [name]: text }));
      }
    } catch (failure) {
      logFailure('the task of an unsaved text could not be read', failure);
    }
  }

  private async updateLeft(task: Task, changes: TaskChanges): Promise<void> {
    const userId = CurrentUser.getUserId();
    try {
      await DomainContextProvider.controllerByType(ObjectType.TASK).updateTask(task.id, changes);
    } catch (failure) {
      logFailure('a text of a task that was left could not be saved', failure);
      if (mayArriveLater(failure)) this.getUnsaved(userId).keep({ former: task, changes });
      else if (CurrentUser.itsMe(userId)) this.tellOfLoss(task, changes, failure as RequestFailure);
    }
  }

  /** Asks past the cache: when a project is archived, nothing announces that for the tasks below it. */
  private async checkPresence(): Promise<void> {
    const { opening, params } = this;
    if (!opening?.task) return;
    const found = await tasks().getWhere(SpecificationUtils.findById(opening.taskId));
    if (found.length || opening !== this.opening) return;
    notify('info', words.key('issueDialog.event.remove'));
    this.dismiss();
    // Without the task: the plan that lies behind it may be gone as well.
    params.onClose?.(null);
  }

  private onTaskRemoved(): void {
    notify('info', words.key('issueDialog.event.remove'));
    this.close();
  }

  private followRoute(address: string): void {
    if (RELATED_PAGES.some((page) => address.includes(page))) this.hide();
    else if (!address.includes(OWN_PAGE)) this.dismiss();
  }

  /** The tabs load by themselves: a long history must not hold the fields back. */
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
