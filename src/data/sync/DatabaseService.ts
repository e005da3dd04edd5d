import type { DatabaseRow } from '~/kernel/bridge/PhoneBridge';
import { ParentRelations } from '~/kernel/values/objects/ParentRelations';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { ObjectType } from '~/vocabulary/ObjectType';
import { FieldSpecification } from '../core/specification/FieldSpecification';
import { Operators } from '../core/specification/Operators';
import type { PlainItem } from '../core/entity/PlainItem';
import type { RealmDatabaseWrapper } from '../local-db/RealmDatabaseWrapper';
import { moveBelow } from '../local-db/moveBelow';
import { RealmUtils } from '../local-db/RealmUtils';
import { writeEach } from '../local-db/writeEach';
import type { CommandDto } from '../queue/CommandDto';
import { CommandQueueTableName } from '../queue/CommandQueueTableName';
import type { CommandStore } from '../queue/CommandStore';
import type { BranchMove } from './planEventWrites';

/** The rows come whole: those of fifty thousand tasks are 60 MB. */
const ROWS_PER_READ = 5000;
const BY_ID = [{ property: 'id', sort: 'ASCENDING' }] as const;

interface StoredPlace {
  id: string;
  ancestry: string;
}

const follow = (path: string, { from, to }: BranchMove) =>
  path.startsWith(from) ? to + path.slice(from.length) : path;

/** Writes what comes from a server into the phone's database. An operation rejects when the database takes nothing. */
export class DatabaseService {
  constructor(
    private readonly database: RealmDatabaseWrapper,
    private readonly commands: Pick<CommandStore, 'getAll'>,
  ) {}

  /** Merges the items into their rows. Returns how many could be written: one that the table refuses is skipped. */
  create(table: string, items: readonly PlainItem[]): Promise<number> {
    return writeEach(this.database, items, (some) => this.database.create(table, some));
  }

  /** Like `create`, for whole items: what an item lacks is emptied in its row. */
  replace(table: string, items: readonly PlainItem[]): Promise<number> {
    return writeEach(this.database, items, (some) => this.database.replace(table, some));
  }

  /** Brings what lies below the items to the place at which they are about to be written. */
  moveBelow(table: string, items: readonly PlainItem[]): Promise<void> {
    return moveBelow(this.database, table, items);
  }

  /** Brings everything below items that have been moved, in this order, to its new path. */
  async moveBranches(moves: readonly BranchMove[]): Promise<void> {
    const types = new Set(moves.flatMap(({ type }) => ParentRelations.getDescendantTypes(type)));
    for (const type of types) {
      if (!this.database.hasTable(type)) continue;
      const rows = await this.findBelow(
        type,
        moves.map(({ from }) => from),
      );
      const moved = rows.map(({ id, ancestry }) => ({ id, ancestry: moves.reduce(follow, ancestry) }));
      if (moved.length) await this.database.create(type, moved);
    }
  }

  /** Removes the items and everything below them. */
  async deleteItems(table: string, items: readonly PlainItem[]): Promise<void> {
    if (!items.length) return;
    const ids = items.map(({ id }) => id);
    await this.database.delete(table, new FieldSpecification('id', Operators.ANY_OF, ids));
    const paths = items
      .filter(({ ancestry }) => ancestry)
      .map(({ id, ancestry }) => PathUtils.getEntityPath({ id, ancestry: ancestry as string, type: table }));
    if (!paths.length) return;
    const query = RealmUtils.createQueryStartWithAnyAncestry(paths);
    for (const type of ParentRelations.getDescendantTypes(table)) {
      if (this.database.hasTable(type)) await this.database.deleteByQuery(type, query);
    }
  }

  /** The rows of people hold the name of their organisation, and no event of theirs tells of a new one. */
  async renameOrganization(organizationId: string, organization: string): Promise<void> {
    const people = await this.database.read(
      ObjectType.USER,
      new FieldSpecification('organizationId', Operators.EQ, organizationId),
    );
    await this.create(
      ObjectType.USER,
      people.map(({ id }) => ({ id: id as string, organization })),
    );
  }

  async isEmpty(table: string): Promise<boolean> {
    return !(await this.database.count(table));
  }

  async readByIds(table: string, ids: readonly string[]): Promise<PlainItem[]> {
    return (await this.database.read(table, new FieldSpecification('id', Operators.ANY_OF, ids))) as PlainItem[];
  }

  /** The ids of the items at the path and below it. */
  async findIdsByPath(table: string, path: string): Promise<string[]> {
    const own = PathUtils.getLastIdByType(path, table);
    const ids = own && path.endsWith(`/${own}:${table.toUpperCase()}`) ? [own] : [];
    return [...ids, ...(await this.findBelow(table, [path])).map(({ id }) => id)];
  }

  async findBelow(table: string, paths: readonly string[]): Promise<StoredPlace[]> {
    const query = paths.includes('/') ? [] : RealmUtils.createQueryStartWithAnyAncestry(paths);
    const places: StoredPlace[] = [];
    let page: DatabaseRow[];
    do {
      const pagination = { limit: ROWS_PER_READ, offset: places.length };
      page = await this.database.readByQuery(table, { type: table, query, sort: BY_ID, pagination });
      for (const { id, ancestry } of page) places.push({ id: id as string, ancestry: ancestry as string });
    } while (page.length === ROWS_PER_READ);
    return places;
  }

  /** Empties all tables but that of the user's unsent changes. */
  cleanDatabase(): Promise<boolean> {
    return this.database.cleanDatabase([CommandQueueTableName]);
  }

  getAllCommands(): Promise<CommandDto[]> {
    return this.commands.getAll();
  }
}
