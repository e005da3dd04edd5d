import { key, record, text, time } from '../core/entity/fields';
import { EntityTableDefinition } from '../local-db/EntityTableDefinition';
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
}
