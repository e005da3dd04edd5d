import { notify } from '~/kernel/ports/notify';
import { Acl } from '~/access/Acl';
import { TaskComment } from '~/offline-store/collections/TaskComment';
import { MsProjectTaskHelper } from '~/offline-store/ms-project/MsProjectTaskHelper';
import type { Elements } from '~/page-framework/dom/dom';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { addressOf } from '~/page-framework/router/addressOf';
import { Route } from '~/page-framework/router/Route';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { TaskCommentEvents } from '~/vocabulary/events/entities/TaskCommentEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskCommentsListClass } from '../../tasks/comments/TaskCommentsListClass';
import { hasMspPagesAccess } from './hasMspPagesAccess';
import { MspTaskCommandSender } from './MspTaskCommandSender';
import { showMspTaskName } from './showMspTaskName';

const FIRST_COMMENTS = 50;

const getTaskId = (): string => RouteCommander.getKey('msp-task-id') ?? '';

function findRefusal(id: string): string | undefined {
  const { checkMspTaskAccess } = MsProjectTaskHelper;
  if (!id || !checkMspTaskAccess('comment.create', id)) return 'msproject.comments.noAccessCreate';
  return checkMspTaskAccess('mspTask.update', id) ? undefined : 'msproject.mspTasks.noAccessEdit';
}

function addComment(text: string): boolean {
  const id = getTaskId();
  const refusal = findRefusal(id);
  if (refusal) notify('error', refusal);
  else if (text.trim()) MspTaskCommandSender.sendComment(id, { text });
  return !refusal;
}

function deleteComment(id: string): void {
  if (Acl.hasAccess('comment.delete', id, ObjectType.COMMENT)) MspTaskCommandSender.sendRemoveComment(getTaskId(), id);
  else notify('error', 'msproject.comments.noAccessRemove');
}

/** The comments on one task of a schedule. */
export class MspTaskCommentsPageClass extends BasePageClass {
  private readonly header = new MenuHelperClass(this.id);
  private heading?: Elements;
  private readonly list = new TaskCommentsListClass({
    maxShow: FIRST_COMMENTS,
    updateEvsList: [TaskCommentEvents.onUpdated, TaskCommentEvents.onDeleted],
    getParentId: getTaskId,
    getItems: (callback) => callback(TaskComment.getByParentId(getTaskId())),
    onViewAllClick: () => Route.pushState(addressOf('msp-task-tasks', { 'msp-task-id': getTaskId() })),
    pushNewComment: ({ text }) => addComment(text),
    deleteComment,
  });

  constructor() {
    super({ id: 'msp-task-comments', viewId: 'msp-task/msp-task-comments', weight: 84 });
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, { title: 'msproject.comments.title', backPage: 'msp-tasks' });
    this.heading = content.find('.n-top-content h2');
    this.list.prepareContent(content);
  }

  override hasAccess(): boolean {
    return hasMspPagesAccess();
  }

  override onShow(): void {
    showMspTaskName(this.heading, getTaskId());
    this.list.onShow();
  }

  override onHide(): void {
    this.heading?.text('');
    this.list.onHide();
  }

  override onRouteChanged(): void {
    showMspTaskName(this.heading, getTaskId());
    this.list.onRouteChanged();
    this.list.updateItemList();
  }
}
