import { action, computed, makeObservable, observableRef } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { Helper } from '~/kernel/Helper';
import { notify } from '~/kernel/ports/notify';
import { PathUtils } from '~/kernel/values/PathUtils';
import { translate } from '~/i18n/translate';
import { tryAction } from '~/server/rest/tryAction';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/EntityUtils';
import { Acl } from '~/access/Acl';
import type { Comment } from '~/entities/comment/Comment';
import { AppStore } from '~/offline-store/store/AppStore';
import { confirmedAction } from '~/components/dialogs/confirmedAction';
import { ConfirmUtils } from '~/components/dialogs/ConfirmUtils';
import { SelectionName } from '~/components/selection/SelectionName';
import type { SelectionParams } from '~/components/selection/SelectionPresenter';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { CalverinEvents } from '~/vocabulary/events/CalverinEvents';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { CommentEvents } from '~/vocabulary/events/CommentEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import { SortOrder } from '~/vocabulary/SortOrder';
import { toOwner } from '../rows/owners';
import type { RowAction } from '../rows/RowAction';
import { TaskRowsPresenter } from '../rows/TaskRowsPresenter';
import type { CommentRow } from './CommentRow';
import { words } from './words';

const OLDEST_FIRST = { sort: { field: 'createdDate', order: SortOrder.ASCENDING } };

const readComments = () => DomainContextProvider.queryByType(ObjectType.COMMENT);
const writeComments = () => DomainContextProvider.controllerByType(ObjectType.COMMENT);

/** The comments of a task. A new one waits below them, and becomes a row with the server's event. */
export class TaskCommentFlatSelectionPresenter extends TaskRowsPresenter<Comment, CommentRow> {
  /** What the user has typed and not sent. */
  draft = '';
  /** Written in this run of the app, for any task, and not known to have reached the server. */
  private waiting: readonly Comment[] = [];

  constructor(params: SelectionParams<Comment, CommentRow> = {}) {
    super({ name: SelectionName.TASK_COMMENTS, ...params });
    makeObservable<this, 'waiting' | 'setWaiting'>(this, {
      waiting: observableRef,
      setWaiting: action,
      comments: computed,
    });
    // Comments also arrive while the dialog is closed.
    onEvents(CommentEvents.onUpdated, ({ id }) => this.onArrived(id));
    onEvents(CommentEvents.onDeleted, (ids) => Object.keys(ids).forEach((id) => this.stopWaitingFor(id)));
    onEvents(CommandQueueEvents.noAccess, (id) => this.stopWaitingFor(id));
    onEvents(CalverinEvents.onLogout, () => this.setWaiting([]));
  }

  override close(): void {
    super.close();
    this.setDraft('');
  }

  setDraft(text: string): void {
    this.draft = text;
  }

  get comments(): readonly CommentRow[] {
    const { items } = this;
    const waiting = this.waiting.filter(
      (comment) => this.isOfTask(comment) && !items.some(({ id }) => id === comment.id),
    );
    return [...items, ...this.toViewDto(waiting).map((row) => ({ ...row, isWaiting: true, actions: [] }))];
  }

  get canAddComment(): boolean {
    return this.canAdd;
  }

  /** Returns false if the comment could not be kept, so that its author gets the text back. */
  async createComment(text: string): Promise<boolean> {
    const { task } = this;
    if (!AppStore.isMainMode() || !task || !text.trim()) return true;
    if (!this.hasRightToAdd(task)) {
      notify('error', words.key('comments.noAccessAdd'));
      return true;
    }
    const create = async () => {
      const comment = await writeComments().createComment(task, text);
      this.setWaiting([...this.waiting, comment]);
    };
    return tryAction(create, words.key('comments.error.createError'));
  }

  async deleteComment({ id }: Pick<CommentRow, 'id'>): Promise<void> {
    await confirmedAction({
      question: {
        title: ConfirmUtils.getConfirmTitle(ObjectType.COMMENT),
        confirmLabel: translate.getTranslate('confirmRemove.delete'),
        cancelLabel: translate.getTranslate('confirmRemove.cancel'),
        isAlert: true,
      },
      run: async () => {
        const comment = await this.readItem(id);
        if (!comment || !(await this.canDeleteComment(comment))) {
          return notify('error', words.key('comments.noAccessRemove'));
        }
        await writeComments().removeComments([id]);
      },
      failed: words.key('comments.error.deleteError'),
    });
  }

  async canDeleteComment(comment: Comment): Promise<boolean> {
    const isOwn = await EntityUtils.isOwn(comment);
    return AppStore.isMainMode() && Acl.hasAccessByEntity(PolicyType.comment_delete, comment, { isOwn });
  }

  override toViewDto(comments: readonly Comment[]): CommentRow[] {
    const actions = this.getActions();
    return comments.map(({ id, text = '', createdDate = Date.now(), owner, archivedDate }) => ({
      id,
      text,
      createdAt: createdDate,
      createdDate: DateUtils.getDateMonthAndYear(createdDate),
      createdTime: DateUtils.getHoursAndMinutes(createdDate),
      owner: toOwner(owner),
      itsMe: CurrentUser.itsMe(owner),
      isArchived: Boolean(archivedDate),
      actions,
    }));
  }

  protected override readItems(task: EntityRef): Promise<readonly Comment[]> {
    return readComments().getByParentPath(PathUtils.getEntityPath(task), OLDEST_FIRST);
  }

  protected override readItem(id: string): Promise<Comment | undefined> {
    return readComments().getById(id);
  }

  protected override hasRightToAdd(task: EntityRef): boolean {
    return Acl.hasAccessByEntity(PolicyType.comment_create, task);
  }

  protected override startWatching(): (() => void)[] {
    return [...super.startWatching(), onEvents(CommentEvents.onDeleted, (ids) => this.removeRows(ids))];
  }

  private async onArrived(id: string): Promise<void> {
    if (this.isOpen) await this.followItem(id, (comment) => this.addOrUpdateItem(comment));
    this.stopWaitingFor(id);
  }

  private stopWaitingFor(id: string): void {
    this.setWaiting(this.waiting.filter((comment) => comment.id !== id));
  }

  private setWaiting(comments: readonly Comment[]): void {
    this.waiting = comments;
  }

  private getActions(): RowAction<CommentRow>[] {
    const remove: RowAction<CommentRow> = { kind: 'delete', run: (row) => this.deleteComment(row) };
    // On a phone the menu is a sheet over the whole width, which needs a way out.
    return Helper.isNative ? [remove, { kind: 'cancel', run: () => {} }] : [remove];
  }
}
