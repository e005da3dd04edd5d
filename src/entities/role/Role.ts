import { entityClass } from '~/data/core/entity/entityClass';
import { entityOnly, key, list, text } from '~/data/core/entity/fields';
import { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { PolicyType } from '~/vocabulary/PolicyType';

/** A named set of rights. Screens show it as a group of a project. */
export class Role extends entityClass(ObjectType.ROLE, TypedIdentifiable, {
  id: key,
  type: entityOnly(text),
  name: text,
  policy: list<PolicyType>(),
}) {
  override policy: PolicyType[] = [];
}
