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

/** The comments of a task. A new one becomes a row with the server's event, not when it is written. */
export class TaskCommentFlatSelectionPresenter extends TaskRowsPresenter<Comment, CommentRow> {
  constructor(params: SelectionParams<Comment, CommentRow> = {}) {
    super({ name: SelectionName.TASK_COMMENTS, ...params });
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
    return tryAction(() => writeComments().createComment(task, text), words.key('comments.error.createError'));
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
    return comments.map(({ id, text = '', createdDate, owner, archivedDate }) => ({
      id,
      text,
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
    return [
      ...super.startWatching(),
      onEvents(CommentEvents.onUpdated, ({ id }) => this.followItem(id, (comment) => this.addOrUpdateItem(comment))),
      onEvents(CommentEvents.onDeleted, (ids) => this.removeRows(ids)),
    ];
  }

  private getActions(): RowAction<CommentRow>[] {
    const remove: RowAction<CommentRow> = { kind: 'delete', run: (row) => this.deleteComment(row) };
    // On a phone the menu is a sheet over the whole width, which needs a way out.
    return Helper.isNative ? [remove, { kind: 'cancel', run: () => {} }] : [remove];
  }
}
