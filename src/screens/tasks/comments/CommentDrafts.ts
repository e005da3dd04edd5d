import { Broadcast } from '~/kernel/base/Broadcast';
import { TextUtils } from '~/kernel/text/TextUtils';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Comment } from '~/entities/comment/Comment';
import { Draft } from '~/components/drafts/Draft';
import { keepDrafts } from '~/components/drafts/keepDrafts';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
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
  },
};
