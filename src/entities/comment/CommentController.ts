import type { AbstractApplicationService } from '~/data/core/AbstractApplicationService';
import type { ContextParts } from '~/data/core/ContextDescription';
import { MongoId } from '~/kernel/ids/MongoId';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Comment } from './Comment';

/** Both operations resolve as soon as the change is queued on the device. It is sent when the server can be reached. */
export class CommentController {
  private readonly service: Pick<AbstractApplicationService<Comment>, 'create' | 'remove'>;

  constructor({ service }: Pick<ContextParts<Comment, unknown, unknown>, 'service'>) {
    this.service = service;
  }

  createComment(parent: EntityRef, text: string): Promise<Comment> {
    const record = {
      id: MongoId.create(),
      type: ObjectType.COMMENT,
      ancestry: PathUtils.getEntityPath(parent),
      parentId: parent.id,
      parentType: parent.type,
      text,
      owner: CurrentUser.getUserId() ?? undefined,
      createdDate: Date.now(),
    };
    return this.service.create(record);
  }

  removeComments(ids: readonly string[]): Promise<boolean> {
    return this.service.remove(ids);
  }
}
