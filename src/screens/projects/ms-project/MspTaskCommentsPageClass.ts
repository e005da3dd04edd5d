import { notify } from '~/kernel/ports/notify';
import { Acl } from '~/access/Acl';
import { TaskComment } from '~/offline-store/collections/TaskComment';
import { addressOf } from '~/page-framework/router/addressOf';
import { Route } from '~/page-framework/router/Route';
import { TaskCommentEvents } from '~/vocabulary/events/entities/TaskCommentEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskCommentsListClass } from '../../tasks/comments/TaskCommentsListClass';
import { MspTaskCommandSender } from './MspTaskCommandSender';
import { MspTaskPartsPage } from './MspTaskPartsPage';

const FIRST_COMMENTS = 50;

/** The comments on one task of a schedule. */
export class MspTaskCommentsPageClass extends MspTaskPartsPage {
  protected readonly list = new TaskCommentsListClass({
    maxShow: FIRST_COMMENTS,
    updateEvsList: [TaskCommentEvents.onUpdated, TaskCommentEvents.onDeleted],
    getParentId: this.getTaskId,
    getItems: (callback) => callback(TaskComment.getByParentId(this.getTaskId())),
    onViewAllClick: () => Route.pushState(addressOf('msp-task-tasks', { 'msp-task-id': this.getTaskId() })),
    pushNewComment: ({ text }) => this.addComment(text),
    deleteComment: (id) => this.deleteComment(id),
  });

  constructor() {
    super('comments', 84);
  }

  private addComment(text: string): boolean {
    const refusal = this.findRefusal();
    if (refusal) notify('error', refusal);
    else if (text.trim()) MspTaskCommandSender.sendComment(this.getTaskId(), { text });
    return !refusal;
  }

  private deleteComment(id: string): void {
    const isAllowed = Acl.hasAccess('comment.delete', id, ObjectType.COMMENT);
    if (isAllowed) MspTaskCommandSender.sendRemoveComment(this.getTaskId(), id);
    else notify('error', 'msproject.comments.noAccessRemove');
  }
}
