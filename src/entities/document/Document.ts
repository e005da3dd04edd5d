import { entityClass } from '~/data/core/entity/entityClass';
import { entityOnly, integer, text, time } from '~/data/core/entity/fields';
import { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A file outside of tasks: in a form's field or a feed. */
export class Document extends entityClass(ObjectType.DOCUMENT, TypedIdentifiable, {
  name: text,
  /** In bytes. */
  size: integer,
  /** The name of the uploaded file. */
  originalFileName: text,
  url: text,
  createdDate: time,
  /** A `DocumentStatus`. */
  status: entityOnly(text),
}) {
  private ownFileName?: string;

  override get originalFileName(): string | undefined {
    return this.ownFileName || this.name;
  }

  override set originalFileName(name: string | undefined) {
    this.ownFileName = name;
  }
}
