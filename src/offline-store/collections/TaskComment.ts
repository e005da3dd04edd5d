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
  constructor() {
    super({
      name: 'comments',
      kind: ObjectType.COMMENT,
      load: 'comments',
      priority: 3,
      parentField: 'parentId',
      parentType: [ObjectType.TASK, ObjectType.MSP_TASK],
      ...TaskCommentEvents,
    });
  }

  /** Makes the record of a comment that the current user writes. Does not store it. */
  createNewComment({ userId, ...fields }: NewComment): OlderComment {
    const parent = MainCollections.getEntity(fields.parentId, fields.parentType);
    return { ...fields, type: ObjectType.COMMENT, owner: userId, ancestry: PathUtils.getEntityPath(parent) };
  }
}

export const TaskComment = new TaskCommentClass();
