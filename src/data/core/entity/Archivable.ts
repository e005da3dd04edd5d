import { type Fields, text, time } from './fields';
import { TypedIdentifiable } from './TypedIdentifiable';

/** An item is archived while it has an `archivedDate`. */
export class Archivable extends TypedIdentifiable {
  static override readonly fields: Fields = {
    ...TypedIdentifiable.fields,
    archiveInitiator: text,
    archivedDate: time,
    restoredDate: time,
  };
  declare archiveInitiator?: string;
  declare archivedDate?: number;
  declare restoredDate?: number;
}
