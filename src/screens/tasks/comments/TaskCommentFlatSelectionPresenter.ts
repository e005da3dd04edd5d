/*
 * Supplies the rows of the comments tab and carries out adding and deleting. Loaded items come
 * from the base class, while `written` holds what was created here or found in the queue of
 * changes; `comments` joins the two. Events of the queue and of the comments keep both up to date.
 * Reads of the queue may overlap, so `queueReads` lets only the newest one store its result.
 */
import { action, computed, makeObservable, observableRef } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { Helper } from '~/kernel/Helper';
import { getUnsentCreations } from '~/kernel/ports/getUnsentCreations';
import { notify } from '~/kernel/ports/notify';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { translate } from '~/i18n/translate';
import { logFailure } from '~/server/rest/failures/logFailure';
import { tryAction } from '~/server/rest/failures/tryAction';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { Acl } from '~/access/Acl';
import { Comment } from '~/entities/comment/Comment';
import { AppStore } from '~/offline-store/store/AppStore';
import { confirmedAction } from '~/components/dialogs/confirm/confirmedAction';
import { ConfirmUtils } from '~/components/dialogs/confirm/ConfirmUtils';
import type { Draft } from '~/components/drafts/Draft';
import { SelectionName } from '~/components/selection/SelectionName';
import type { SelectionParams } from '~/components/selection/SelectionPresenter';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { CommentEvents } from '~/vocabulary/events/entities/CommentEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import { SortOrder } from '~/vocabulary/SortOrder';
import { toOwner } from '../rows/owners';
import type { RowAction } from '../rows/RowAction';
import { TaskRowsPresenter } from '../rows/TaskRowsPresenter';
import { CommentDrafts } from './CommentDrafts';
import type { CommentRow } from './CommentRow';
import { words } from './words';

/**
 * The rows from the queue are appended after the loaded ones, so these have to end with the
 * newest.
 */
const OLDEST_FIRST = { sort: { field: 'createdDate', order: SortOrder.ASCENDING } };

const readComments = () => DomainContextProvider.queryByType(ObjectType.COMMENT);
const writeComments = () => DomainContextProvider.controllerByType(ObjectType.COMMENT);

/**
 * The comments of a task. Those that the server does not have yet are marked. A browser keeps them only in the queue of
 * changes, so they stand below the others until the server announces them.
 */
export class TaskCommentFlatSelectionPresenter extends TaskRowsPresenter<Comment, CommentRow> {
  protected override readonly itemType = ObjectType.COMMENT;
  /** What the queue of changes has held since the dialog was opened, for any task, by the ids. */
  private written: ReadonlyMap<string, Comment> = new Map();
  /** The ids of the comments in `written` that the server does not have yet. */
  private unsentIds: ReadonlySet<string> = new Set();
  /**
   * `next` starts a read and gives the check whether it is still the newest; `drop` makes the
   * running ones outdated.
   */
  private readonly queueReads = latestOnly();

  constructor(params: SelectionParams<Comment, CommentRow> = {}) {
    super({ name: SelectionName.TASK_COMMENTS, ...params });
    makeObservable<this, 'written' | 'unsentIds' | 'setWritten'>(this, {
      written: observableRef,
      unsentIds: observableRef,
      setWritten: action,
      comments: computed,
    });
  }

  /**
   * The running reads are dropped before the map is emptied, or a late result would fill it again
   * after closing.
   */
  override close(): void {
    super.close();
    this.queueReads.drop();
    this.setWritten([]);
  }

  get draft(): Draft {
    return CommentDrafts.of(this.task?.id ?? '');
  }

  /**
   * A loaded comment wins over its written copy. With items a and b, and b and c written, of which
   * c is unsent, the rows are a, b and c, and c is marked as waiting. Rows that come from
   * `written` alone have no actions.
   */
  get comments(): readonly CommentRow[] {
    const { items, unsentIds } = this;
    const listed = new Set(items.map(({ id }) => id));
    const others = [...this.written.values()].filter((comment) => this.isOfTask(comment) && !listed.has(comment.id));
    return [...items, ...this.toViewDto(others).map((row) => ({ ...row, actions: [] }))].map((row) =>
      unsentIds.has(row.id) ? { ...row, isWaiting: true } : row,
    );
  }

  get canAddComment(): boolean {
    return this.canAdd;
  }

  /** Returns false if the comment could not be kept, so that its author gets the text back. */
  async createComment(text: string): Promise<boolean> {
    // Held from the start, so the comment goes to the task it was written for even if another is
    // opened meanwhile.
    const { task } = this;
    if (!AppStore.isMainMode() || !task || !text.trim()) return true;
    if (!this.hasRightToAdd(task)) {
      notify('error', words.key('comments.noAccessAdd'));
      return false;
    }
    const create = async () => {
      const comment = await writeComments().createComment(task, text);
      // `close` has emptied `written`, and a late comment must not get in again.
      if (!this.isOpen) return;
      // Shown as unsent at once, without waiting for the queue to be read.
      this.setWritten([...this.written.values(), comment], [...this.unsentIds, comment.id]);
      // A fast server may have the comment already.
      await this.readUnsent();
    };
    // `readUnsent` catches its own failures. Otherwise a failed read would count as a failed
    // creation, and the author would get back a text that is already kept.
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
      // The comment is read and the right checked only after the user has confirmed, as both may
      // have changed while the question was open. The row goes when the deletion is announced, not
      // here.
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

  /**
   * `createdAt` keeps the exact time for comparing, while `createdDate` is the label by which the
   * view groups the days. A comment without a date gets the time of this call.
   */
  override toViewDto(comments: readonly Comment[]): CommentRow[] {
    // One list serves all rows, since an action is given its row when it runs.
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
    // Not awaited: the loaded comments need not wait for the queue, and a failure there is logged
    // without failing the list.
    void this.readUnsent();
    return readComments().getByParentPath(PathUtils.getEntityPath(task), OLDEST_FIRST);
  }

  protected override readItem(id: string): Promise<Comment | undefined> {
    return readComments().getById(id);
  }

  protected override hasRightToAdd(task: EntityRef): boolean {
    return Acl.hasAccessByEntity(PolicyType.comment_create, task);
  }

  /**
   * When a written comment has been sent, the queue is read again: the comment loses its mark but
   * stays in `written`, so it does not vanish before the list has it.
   */
  protected override startWatching(): (() => void)[] {
    return [
      ...super.startWatching(),
      onEvents(CommentEvents.onUpdated, (changes) =>
        this.followItem(changes, (comment) => this.addOrUpdateItem(comment)),
      ),
      onEvents(CommentEvents.onDeleted, (ids) => {
        // Has to go from `written` too. Once the item is removed from the list, its written copy
        // would no longer be hidden and would appear at the end.
        for (const id of Object.keys(ids)) this.drop(id);
        void this.removeRows(ids);
      }),
      onEvents(CommandQueueEvents.sent, (id) => this.written.has(id) && this.readUnsent()),
      onEvents(CommandQueueEvents.noAccess, (id) => this.drop(id)),
    ];
  }

  private drop(id: string): void {
    // A read of the queue that has begun may still find it.
    this.queueReads.drop();
    // The unsent ids stay as they are, since an id without a row marks nothing.
    this.setWritten([...this.written.values()].filter((comment) => comment.id !== id));
  }

  /**
   * Adds what the queue holds to `written` and replaces the unsent ids. If c was unsent and the
   * queue is now empty, c stays in `written` and is no longer marked. After a failure both stay as
   * they were.
   */
  private async readUnsent(): Promise<void> {
    // Taken before the first wait, so that the order of the calls decides which read is the
    // newest, not the order of the answers.
    const isNewest = this.queueReads.next();
    try {
      const creations = [...(await getUnsentCreations()).values()].filter((item) => item !== undefined);
      const comments = creations.filter(({ type }) => type === ObjectType.COMMENT);
      // Checked after the wait and right before storing, as a newer read, a deletion or closing
      // may have come in between.
      if (!isNewest()) return;
      const unsent = EntityMapper.toDomainEntities(Comment, comments);
      this.setWritten(
        [...this.written.values(), ...unsent],
        unsent.map(({ id }) => id),
      );
    } catch (failure) {
      logFailure('the unsent comments could not be read', failure);
    }
  }

  /**
   * Without ids, the present ones are kept. Both collections are built anew, because MobX watches
   * only the references here and would not notice a change inside them.
   */
  private setWritten(comments: readonly Comment[], unsentIds: Iterable<string> = this.unsentIds): void {
    // For an id that comes twice, the later comment replaces the earlier one but keeps its place,
    // so a comment does not jump when the queue is read again.
    this.written = new Map(comments.map((comment) => [comment.id, comment]));
    this.unsentIds = new Set(unsentIds);
  }

  private getActions(): RowAction<CommentRow>[] {
    const remove: RowAction<CommentRow> = { kind: 'delete', run: (row) => this.deleteComment(row) };
    // On a phone the menu is a sheet over the whole width, which needs a way out.
    return Helper.isNative ? [remove, { kind: 'cancel', run: () => {} }] : [remove];
  }
}
