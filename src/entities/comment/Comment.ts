import { Entity } from '~/data/core/Entity';
import { entityClass } from '~/data/core/entityClass';
import { text } from '~/data/core/fields';
import { ObjectType } from '~/vocabulary/ObjectType';

/** What a user writes under a task. */
export class Comment extends entityClass(ObjectType.COMMENT, Entity, { text }) {}
