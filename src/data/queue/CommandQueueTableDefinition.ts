import { key, record, text, time } from '../core/entity/fields';
import { EntityTableDefinition } from '../local-db/EntityTableDefinition';
import { FieldAttributes } from '../local-db/FieldAttributes';
import type { TableField } from '../local-db/TableField';
import { CommandQueueTableName } from './CommandQueueTableName';

/** The table of the changes that the server does not have yet. */
export class CommandQueueTableDefinition extends EntityTableDefinition {
  constructor() {
    super(CommandQueueTableName, {
      id: key,
      createdDate: time,
      entityId: text,
      context: text,
      action: text,
      data: record(),
    });
  }

  /** Installed apps have this table without an index, and an iPhone drops all its tables when one of them changes. */
  override getFields(): TableField[] {
    return super.getFields().map((field) => ({
      ...field,
      attributes: field.attributes.filter((attribute) => attribute !== FieldAttributes.INDEXED),
    }));
  }
}
