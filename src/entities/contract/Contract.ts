import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { flag, integer, list, text } from '~/data/core/entity/fields';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A contract of the accounting system. */
export class Contract extends entityClass(ObjectType.CONTRACT, Entity, {
  /** Its title in lists. */
  number: text,
  code: text,
  name: text,
  description: text,
  /** The organisation that it is with. */
  contractorId: text,
  /** Its id in the accounting system. */
  odataId: text,
  validity: integer,
  /** The projects that it covers. */
  objectIds: list(),
  isFolder: flag,
  folder: flag,
}) {}
