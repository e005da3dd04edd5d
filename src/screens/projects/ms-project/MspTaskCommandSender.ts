import { getNow } from '~/kernel/dates/getNow';
import { MongoId } from '~/kernel/ids/MongoId';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { CurrentUser } from '~/server/session/CurrentUser';
import { TaskComment } from '~/offline-store/collections/TaskComment';
import { MsProjectTaskHelper } from '~/offline-store/ms-project/MsProjectTaskHelper';
import type { MspTask } from '~/offline-store/ms-project/MspTask';
import { MspTaskCommandChannel } from '~/offline-store/ms-project/MspTaskCommandChannel';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskCreationLauncher } from '../../tasks/create/TaskCreationLauncher';

type MspTaskChanges = Partial<Pick<MspTask, 'percentComplete' | 'start' | 'finish'>>;

const entryOf = (task: MspTask) => ({ entryId: MsProjectTaskHelper.getMspTaskProjectId(task) });
/** The schedule's tasks below which a task is being created. */
const creating = new Set<string>();
const redraw = ({ id }: MspTask) => MspTasksCollection.trigUpdated({ [id]: 2 });

/**
 * What the user does to a task of a schedule. It shows at once and is sent when the server can be reached. Nothing
 * happens for a task that is no longer there.
 */
export const MspTaskCommandSender = {
  sendComment(taskId: string, { text }: { text: string }): void {
    const task = MspTasksCollection.getItemById(taskId);
    const userId = CurrentUser.getUserId();
    if (!task || !userId) return;
    const comment = TaskComment.createNewComment({
      id: MongoId.create(),
      userId,
      parentId: task.id,
      parentType: ObjectType.MSP_TASK,
      text,
      createdDate: getNow(),
    });
    MspTaskCommandChannel.send('createComment', comment, entryOf(task));
    TaskComment.pushNewItem(comment);
    TaskComment.trigUpdated({ [comment.id]: 1 });
    redraw(task);
  },

  sendRemoveComment(taskId: string, commentId: string): void {
    const task = MspTasksCollection.getItemById(taskId);
    if (!task || !commentId) return;
    MspTaskCommandChannel.send('deleteComment', { comments: [commentId] }, entryOf(task));
    TaskComment.removeItems([commentId]);
    redraw(task);
  },

  /**
   * Creates a task below the one of the schedule, and opens it. A second tap before its dialog appears creates no
   * other.
   */
  sendTask(taskId: string): void {
    const task = MspTasksCollection.getItemById(taskId);
    if (!task || creating.has(taskId)) return;
    creating.add(taskId);
    const end = () => creating.delete(taskId);
    void TaskCreationLauncher({ initData: { task: { ancestry: PathUtils.getEntityPath(task) } } })
      // The dialog appears when its code has been downloaded.
      .then((isCreated) => (isCreated ? import('../../tasks/dialog/drawIssueDialog') : undefined))
      .then(end, end);
    redraw(task);
  },

  sendUpdateMspTask(taskId: string, changes: MspTaskChanges): void {
    const task = MspTasksCollection.getItemById(taskId);
    if (!task) return;
    const isChanged = Object.entries(changes).some(([field, value]) => value !== task[field]);
    if (!isChanged) return;
    const now = getNow();
    MspTaskCommandChannel.send('update', { id: taskId, ...changes }, entryOf(task));
    MspTasksCollection.changeLocally({ id: taskId, ...changes }, now);
  },
};
