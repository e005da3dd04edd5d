import { NoRoomException } from '~/kernel/base/NoRoomException';
import type { DatabaseRow } from '~/kernel/bridge/PhoneBridge';
import { translateText } from '~/kernel/ports/translateText';
import { Sort } from '../core/specification/Sort';
import type { Specification } from '../core/specification/Specification';
import { SpecificationUtils } from '../core/specification/SpecificationUtils';
import type { RealmDatabaseWrapper } from '../local-db/RealmDatabaseWrapper';
import type { CommandDto } from './CommandDto';
import { CommandQueueTableName } from './CommandQueueTableName';
import type { CommandStore } from './CommandStore';
import { withItemId } from './withItemId';

const TABLE = CommandQueueTableName;
const OLDEST_FIRST = { sort: Sort.asc('createdDate') };

const toCommands = (rows: readonly DatabaseRow[]) => (rows as unknown as CommandDto[]).map(withItemId);

/** Keeps the commands in the phone's database. */
export class DatabaseCommandQueueRepository implements CommandStore {
  constructor(
    private readonly database: Pick<RealmDatabaseWrapper, 'create' | 'read' | 'delete' | 'count' | 'isWritable'>,
  ) {}

  async add(command: CommandDto): Promise<void> {
    try {
      await this.database.create(TABLE, [{ ...command }]);
    } catch (failure) {
      if (await this.database.isWritable()) throw failure;
      throw new NoRoomException(translateText('commandQueue.phoneFull'));
    }
  }

  async update(command: CommandDto): Promise<void> {
    await this.add(command);
  }

  async remove(id: string): Promise<void> {
    await this.database.delete(TABLE, SpecificationUtils.findById(id));
  }

  async getAll(): Promise<CommandDto[]> {
    return this.getWhere(SpecificationUtils.findAll());
  }

  async getFirst(specification: Specification): Promise<CommandDto | undefined> {
    return toCommands(await this.database.read(TABLE, specification, { pagination: { limit: 1 } }))[0];
  }

  async getWhere(specification: Specification): Promise<CommandDto[]> {
    return toCommands(await this.database.read(TABLE, specification, OLDEST_FIRST));
  }

  async clear(): Promise<void> {
    await this.database.delete(TABLE, SpecificationUtils.findAll());
  }

  count(): Promise<number> {
    return this.database.count(TABLE);
  }
}
