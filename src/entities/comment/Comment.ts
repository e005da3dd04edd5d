import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { text } from '~/data/core/entity/fields';
import { ObjectType } from '~/vocabulary/ObjectType';

/** What a user writes under a task. */
export class Comment extends entityClass(ObjectType.COMMENT, Entity, { text }) {}
