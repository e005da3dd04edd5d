import { entityClass } from '~/data/core/entity/entityClass';
import { key, list, required, text, time } from '~/data/core/entity/fields';
import { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { PolicyType } from '~/vocabulary/PolicyType';

/** Rights of the current user on the entity of a path and on everything below it; those on "/" hold everywhere. */
export class Permission extends entityClass(ObjectType.PERMISSION, TypedIdentifiable, {
  id: key,
  path: required(text),
  type: text,
  permissionType: text,
  archiveInitiator: text,
  /** The role that gives them, if any. */
  roleId: text,
  archivedDate: time,
  restoredDate: time,
  policy: required(list<PolicyType>()),
}) {}
