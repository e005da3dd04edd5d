import { busEvent, eventTable } from '../../eventTable';
import type { ChangedIds, IdMap } from '../../payloads';

/** The comments of the older store. `CommentEvents` tells of the same comments, for the newer screens. */
export const TaskCommentEvents = eventTable('task-comments', {
  onDeleted: busEvent<[ids: Readonly<IdMap>]>('onDel'),
  onUpdated: busEvent<[ids?: ChangedIds]>('onUpd'),
});
