import { entityClass } from '~/data/core/entity/entityClass';
import { entityOnly, key, list, required, text, time } from '~/data/core/entity/fields';
import { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { ObjectType } from '~/vocabulary/ObjectType';

/** Who holds a role on a project, which the path names. The id is the role's followed by the path. */
export class Assignment extends entityClass(ObjectType.ASSIGNMENT, TypedIdentifiable, {
  id: key,
  type: entityOnly(text),
  archiveInitiator: entityOnly(text),
  archivedDate: entityOnly(time),
  restoredDate: entityOnly(time),
  path: required(text),
  roleId: text,
  userIds: list(),
}) {}
