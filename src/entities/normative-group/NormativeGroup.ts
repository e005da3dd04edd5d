import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { text } from '~/data/core/entity/fields';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A document of norms, or a group of such documents. */
export class NormativeGroup extends entityClass(ObjectType.NORMATIVE_GROUP, Entity, {
  title: text,
  titleMask: text,
  descriptionMask: text,
  requiredFlagMask: text,
  documentNumber: text,
  url: text,
  /** Used when there is no `documentNumber`. */
  number: text,
}) {}
