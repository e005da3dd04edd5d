import { entityClass } from '~/data/core/entity/entityClass';
import { entityOnly, integer, key, text } from '~/data/core/entity/fields';
import { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { ObjectType } from '~/vocabulary/ObjectType';

/** Puts a view into the side menu of an organisation's users. */
export class MenuItem extends entityClass(ObjectType.MENU_ITEM, TypedIdentifiable, {
  id: key,
  type: entityOnly(text),
  name: text,
  viewId: text,
  icon: text,
  order: integer,
}) {}
