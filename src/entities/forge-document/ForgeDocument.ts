import { entityClass } from '~/data/core/entity/entityClass';
import { text } from '~/data/core/entity/fields';
import { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A 3-D model, or a flat one, that the organisation keeps at the vendor of the model viewer. */
export class ForgeDocument extends entityClass(ObjectType.FORGE_DOCUMENT, TypedIdentifiable, {
  filename: text,
  /** Lets the viewer read the model, for an hour. */
  token: text,
  /** Where the viewer finds the model, without "urn:". */
  urn: text,
}) {}
