import { entityClass } from '~/data/core/entity/entityClass';
import { text } from '~/data/core/entity/fields';
import { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A label of the platform server. Screens look it up by its title, and then find forms and templates by its id. */
export class Tag extends entityClass(ObjectType.TAG, TypedIdentifiable, { title: text }) {}
