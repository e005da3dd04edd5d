import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { text } from '~/data/core/entity/fields';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A user's mark on a project, plan or task. Its ancestry is the path of the marked entity itself. */
export class Favorite extends entityClass(ObjectType.FAVORITE, Entity, {
  /** The type of the marked entity. */
  entityType: text,
}) {}
