import { Broadcast } from '~/kernel/base/Broadcast';
import { ExtraInfoCache } from '~/data/extra-info/ExtraInfoCache';
import type { TaskExtraInfo } from '~/data/extra-info/ExtraInfos';
import { type Descendant, SubExtraInfoCache } from '~/data/extra-info/SubExtraInfoCache';
import { AttachmentEvents } from '~/vocabulary/events/entities/AttachmentEvents';
import { CommentEvents } from '~/vocabulary/events/entities/CommentEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { AttachmentAnalyser } from '../attachment/AttachmentAnalyser';

/** Caches the ids of a task's comments, images and precepts. */
export class TaskExtraInfoCache extends ExtraInfoCache<TaskExtraInfo> {
  private readonly comments = new SubExtraInfoCache(ObjectType.TASK);
  private readonly images = new SubExtraInfoCache(ObjectType.TASK, AttachmentAnalyser.isImage);
  private readonly precepts = new SubExtraInfoCache(ObjectType.TASK, AttachmentAnalyser.isPrecept);

  constructor(bus = Broadcast) {
    super(bus, ProjectTaskEvents.onDeleted);
    this.initCaches(this.comments, this.images, this.precepts);
    this.follow(this.comments, CommentEvents.onUpdated, CommentEvents.onDeleted);
    const { onCreated, onUpdated, onDeleted } = AttachmentEvents;
    for (const files of [this.images, this.precepts]) this.follow(files, [onCreated, onUpdated], onDeleted);
  }

  fillCommentCache(taskId: string, path: string, comments: readonly Descendant[]): void {
    this.comments.addItems(taskId, path, comments);
  }

  fillAttachmentCache(taskId: string, path: string, attachments: readonly Descendant[]): void {
    this.images.addItems(taskId, path, attachments);
    this.precepts.addItems(taskId, path, attachments);
  }

  createExtraInfo(id: string): TaskExtraInfo {
    return {
      id,
      taskId: id,
      hasImage: this.images.hasValue(id),
      hasReport: this.precepts.hasValue(id),
      hasComment: this.comments.hasValue(id),
    };
  }
}
