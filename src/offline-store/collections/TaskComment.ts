import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { TaskCommentEvents } from '~/vocabulary/events/entities/TaskCommentEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from '../storage/StoreItem';
import { MainCollections } from '../store/MainCollections';
import { AbstractCollection } from './AbstractCollection';

export interface OlderComment extends StoreItem {
  text?: string;
  owner?: string;
  createdDate?: number;
}

interface NewComment {
  id: string;
  userId: string;
  parentId: string;
  parentType: ObjectType;
  text: string;
  createdDate: number;
}

/** The comments of tasks and of MS Project tasks. */
export class TaskCommentClass extends AbstractCollection<OlderComment> {
  /** The comments on schedules, by project. */
  private readonly ofSchedules = this.items.addIndex(({ parentType, ancestry }) =>
    parentType === ObjectType.MSP_TASK ? PathUtils.getLastIdByType(ancestry, ObjectType.PROJECT) : undefined,
  );

  constructor() {
    super({
      name: 'comments',
      kind: ObjectType.COMMENT,
      load: 'comments',
      priority: 3,
      ...TaskCommentEvents,
    });
  }

  /**
   * Drops the comments on schedules whose project is gone. They are not found through the schedule: it may have been
   * dropped first, or not be here yet, as it comes only with a load of all data.
   */
  override cleanRemoved(): void {
    const lostProjects = this.ofSchedules.keys().filter((id) => !MainCollections.getEntity(id, ObjectType.PROJECT));
    this.items.remove(lostProjects.flatMap((id) => this.ofSchedules.get(id)).map(({ id }) => id));
  }

  /** Makes the record of a comment that the current user writes. Does not store it. */
  createNewComment({ userId, ...fields }: NewComment): OlderComment {
    const parent = MainCollections.getEntity(fields.parentId, fields.parentType);
    return { ...fields, type: ObjectType.COMMENT, owner: userId, ancestry: PathUtils.getEntityPath(parent) };
  }
}

export const TaskComment = new TaskCommentClass();
