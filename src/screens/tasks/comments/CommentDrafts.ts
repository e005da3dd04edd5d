import { Broadcast } from '~/kernel/base/Broadcast';
import { TextUtils } from '~/kernel/text/TextUtils';
import { CurrentUser } from '~/server/session/CurrentUser';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Comment } from '~/entities/comment/Comment';
import { TaskComment } from '~/offline-store/collections/TaskComment';
import { MspTaskCommandChannel } from '~/offline-store/ms-project/MspTaskCommandChannel';
import { Draft } from '~/components/drafts/Draft';
import { keepDrafts } from '~/components/drafts/keepDrafts';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { StreamEvents } from '~/vocabulary/events/StreamEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

/** The comments that are being written, by the ids of their tasks. */
export const CommentDrafts = {
  of: keepDrafts(() => new Draft()),

  /** A comment that the server refuses, perhaps hours later, returns to the draft of its task. */
  install(): void {
    Broadcast.on(CommandQueueEvents.noAccess, (_id, type, creation) => {
      if (type !== ObjectType.COMMENT || !creation) return;
      const { parentId, text = '' } = EntityMapper.toDomainEntity(Comment, creation);
      if (parentId) CommentDrafts.of(parentId).takeBack(TextUtils.checkTextForBreaks(text).join('\n'));
    });
    // Comments on the tasks of MS Project schedules are sent by the older stream, which may hear of a refusal after the
    // logout.
    Broadcast.on(StreamEvents.onCmdRefused, ({ data }) => {
      const comment = MspTaskCommandChannel.findNewComment(data);
      if (!comment?.parentId || !CurrentUser.itsMe(data.userId)) return;
      CommentDrafts.of(comment.parentId).takeBack(comment.text ?? '');
      TaskComment.removeItems([comment.id]);
    });
  },
};
