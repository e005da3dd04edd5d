import isEqual from 'fast-deep-equal';
import { makeLogger } from '~/kernel/base/makeLogger';
import { CommandType } from '~/vocabulary/CommandType';
import { FieldSpecification } from '../core/specification/FieldSpecification';
import { Operators } from '../core/specification/Operators';
import type { PlainItem } from '../core/entity/PlainItem';
import type { RealmDatabaseWrapper } from '../local-db/RealmDatabaseWrapper';
import { writeEach } from '../local-db/writeEach';
import { moveBelow } from '../local-db/moveBelow';
import { applyPatch } from './applyPatch';
import type { CommandDto, PatchData } from './CommandDto';
import type { CommandStore } from './CommandStore';
import { idsOf } from './idsOf';
import { makeLocalItem } from './makeLocalItem';

const logger = makeLogger('unsent changes');

const withIds = (ids: readonly string[]) => new FieldSpecification('id', Operators.ANY_OF, ids);

function applyCommand(items: Map<string, PlainItem>, { action, data }: CommandDto): void {
  if (action === CommandType.DELETE) for (const id of data as string[]) items.delete(id);
  if (action !== CommandType.UPDATE) return;
  const { ids, patch } = data as PatchData;
  for (const id of ids) {
    const item = items.get(id);
    if (item) items.set(id, applyPatch(item, patch));
  }
}

function addCreated(items: Map<string, PlainItem>, { context, data, createdDate }: CommandDto): void {
  const created = data as PlainItem;
  if (!items.has(created.id)) items.set(created.id, makeLocalItem(context, created, createdDate));
}

/** Only the fields that differ: the other ones may have changed in the table since it was read. */
function findChanges(former: PlainItem | undefined, item: PlainItem): PlainItem | undefined {
  const changes = Object.entries(item).filter(([name, value]) => !isEqual(value, former?.[name]));
  return changes.length ? { ...Object.fromEntries(changes), id: item.id } : undefined;
}

/**
 * Lays the changes that the server does not have yet over what came from it: an answer is older than they are, and must
 * not take them off the user's screen or out of the phone's database.
 */
export class UnsentChanges {
  constructor(
    private readonly commands: Pick<CommandStore, 'getAll'>,
    private readonly database: Pick<
      RealmDatabaseWrapper,
      'create' | 'read' | 'readByQuery' | 'delete' | 'hasTable' | 'isWritable'
    >,
  ) {}

  async has(type: string): Promise<boolean> {
    return (await this.getCommands(type)).length > 0;
  }

  /** Adds the new items that the server does not have yet, if `wantedIds` names them. */
  async layOver(type: string, items: readonly PlainItem[], wantedIds: readonly string[] = []): Promise<PlainItem[]> {
    const changed = new Map(items.map((item) => [item.id, item]));
    for (const command of await this.getCommands(type)) {
      if (command.action !== CommandType.CREATE) applyCommand(changed, command);
      else if (wantedIds.includes((command.data as PlainItem).id)) addCreated(changed, command);
    }
    return [...changed.values()];
  }

  /** Brings the rows of a type up to date. */
  async writeRows(type: string): Promise<void> {
    const commands = await this.getCommands(type);
    if (!commands.length) return;
    const stored = (await this.database.read(type, withIds(commands.flatMap(idsOf)))) as PlainItem[];
    const former = new Map(stored.map((row) => [row.id, row]));
    const items = new Map(former);
    for (const command of commands) {
      if (command.action === CommandType.CREATE) addCreated(items, command);
      else applyCommand(items, command);
    }
    const changed = [...items.values()].flatMap((item) => findChanges(former.get(item.id), item) ?? []);
    const removed = [...former.keys()].filter((id) => !items.has(id));
    await moveBelow(this.database, type, changed);
    await writeEach(this.database, changed, (some) => this.database.create(type, some));
    if (removed.length) await this.database.delete(type, withIds(removed));
  }

  /** At the start: the app may have been killed between storing a command and changing its row. */
  async writeAllRows(): Promise<void> {
    const types = new Set((await this.commands.getAll()).map(({ context }) => context));
    for (const type of types) {
      if (!this.database.hasTable(type)) continue;
      // The commands are stored and will be sent, so a row that stays outdated must not end the start.
      await this.writeRows(type).catch((error: unknown) => logger.error('rows were not updated', type, error));
    }
  }

  private async getCommands(type: string): Promise<CommandDto[]> {
    return (await this.commands.getAll()).filter(({ context }) => context === type);
  }
}
