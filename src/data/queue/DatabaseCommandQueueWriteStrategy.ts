import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import type { LoggerClass } from '~/kernel/base/LoggerClass';
import type { BaseApiService } from '~/server/rest/BaseApiService';
import { DatabaseEvents } from '~/vocabulary/events/DatabaseEvents';
import { FieldSpecification } from '../core/specification/FieldSpecification';
import { Operators } from '../core/specification/Operators';
import type { PlainItem } from '../core/entity/PlainItem';
import type { RealmDatabaseWrapper } from '../local-db/RealmDatabaseWrapper';
import { moveBelow, type MovingDatabase } from '../local-db/moveBelow';
import type { CommandQueue } from './CommandQueue';
import { CommandQueueWriteStrategy } from './CommandQueueWriteStrategy';
import { LocalEventsGenerator } from './LocalEventsGenerator';
import { makeLocalItem } from './makeLocalItem';

/**
 * Writes to the command queue and then to the phone's database. In this order, because an app that is killed in between
 * finds the command at its next start and changes the row then.
 */
export class DatabaseCommandQueueWriteStrategy extends CommandQueueWriteStrategy {
  private readonly events: LocalEventsGenerator;

  constructor(
    api: BaseApiService<PlainItem>,
    private readonly table: string,
    queue: Pick<CommandQueue, 'push' | 'addHandler'>,
    private readonly database: MovingDatabase & Pick<RealmDatabaseWrapper, 'delete'>,
    private readonly log: Pick<LoggerClass, 'log' | 'error'>,
    private readonly bus: EventBus = Broadcast,
  ) {
    super(api, table, queue, log, bus);
    this.events = new LocalEventsGenerator(table, bus);
  }

  override async create(item: Partial<PlainItem>): Promise<PlainItem> {
    const created = await super.create(item);
    const row = makeLocalItem(this.table, created, Date.now());
    await this.writeRow('create', row, () => this.database.create(this.table, [row]));
    this.events.generate(DatabaseEvents.dbLocalCreated, row);
    return created;
  }

  override async update(before: PlainItem, after: PlainItem, changes: Partial<PlainItem> = after): Promise<PlainItem> {
    await super.update(before, after);
    const row = { ...changes, id: after.id };
    await this.writeRow('update', row, async () => {
      if (before.ancestry !== after.ancestry) await moveBelow(this.database, this.table, [after]);
      await this.database.create(this.table, [row]);
    });
    this.events.generate(DatabaseEvents.dbLocalUpdated, row);
    return after;
  }

  override async remove(ids: readonly string[], leaderId?: string): Promise<boolean> {
    await super.remove(ids, leaderId);
    if (!ids.length) return true;
    const rows = new FieldSpecification('id', Operators.ANY_OF, ids);
    await this.writeRow('remove', ids, () => this.database.delete(this.table, rows));
    this.events.generate(DatabaseEvents.dbLocalDeleted, ids);
    return true;
  }

  /** The command is stored, so a failure here loses nothing. */
  private async writeRow(
    action: 'create' | 'update' | 'remove',
    written: unknown,
    write: () => Promise<unknown>,
  ): Promise<void> {
    try {
      await write();
    } catch (error) {
      this.log.error(`error on ${action} in database`, error);
      this.bus.trig(DatabaseEvents.writeError, error, action, written);
    }
  }
}
