import isEqual from 'fast-deep-equal';
import { ClientException } from '~/kernel/base/ClientException';
import { deepCopy } from '~/kernel/values/objects/deepCopy';
import { findChanges } from '~/kernel/values/objects/findChanges';
import { mergeEdits } from '~/kernel/values/objects/mergeEdits';
import { isItemChanges } from '~/vocabulary/payloads';
import type { ItemUpdate } from './AbstractContext';
import type { EntityClass } from './entity/entityClass';
import { EntityMapper } from './entity/EntityMapper';
import { Members } from './specification/onlyMembers';
import { omitMadeUp } from './entity/omitMadeUp';
import { ItemWrites } from './ItemWrites';
import type { PlainItem } from './entity/PlainItem';
import type { ReadOptions } from './ReadOptions';
import type { ReadStrategy } from './ReadStrategy';
import type { RepositoryCache } from './RepositoryCache';
import type { Specification } from './specification/Specification';
import type { TypedIdentifiable } from './entity/TypedIdentifiable';
import { WriteOrder } from './WriteOrder';
import type { WriteStrategy } from './WriteStrategy';

/** Some fields of an entity; null empties one. */
export type Changes<E> = { [Name in keyof E]?: Name extends 'id' ? E[Name] : E[Name] | null };

/** Makes the new list out of the latest one, which may have more than the screen shows. */
type ListEdit<List> = List extends readonly unknown[] ? (latest: List) => List : never;

/**
 * What an update sets. A record field is given whole, or in part with `onlyMembers`; a list may be given as what the
 * user has changed in it. `type` is forbidden so that a whole entity, or a spread of one, does not compile: a copy that
 * was read earlier lacks recent writes, and would undo them.
 */
export type Update<E> = {
  [Name in keyof E]?: Name extends 'id'
    ? E[Name]
    : E[Name] | null | Members<NonNullable<E[Name]> & object> | ListEdit<NonNullable<E[Name]>>;
} & { type?: never };

/**
 * Works out a change when the earlier writes have ended: the values that the caller names, and the fields that they
 * make up.
 */
type WantedChange = (
  lastSent: PlainItem,
  known: ItemWrites,
) => Record<'named' | 'changes', Readonly<Record<string, unknown>>>;

const mapValues = (record: object, map: (value: unknown, name: string) => unknown) =>
  Object.fromEntries(Object.entries(record).map(([name, value]) => [name, map(value, name)]));

/** Reads and writes the items of one type. Its callers get entities, the strategies plain records. */
export class CRUDRepository<E extends TypedIdentifiable = TypedIdentifiable> {
  private readonly order = new WriteOrder();
  /** By item id, until the logout. */
  private readonly written = new Map<string, ItemWrites>();

  constructor(
    private readonly entityClass: EntityClass<E>,
    protected readStrategy: ReadStrategy,
    private readonly writeStrategy: WriteStrategy,
    private readonly cache?: RepositoryCache,
  ) {}

  setReadStrategy(strategy: ReadStrategy): void {
    this.readStrategy = strategy;
  }

  async create(item: Changes<E>): Promise<E> {
    const plain = this.toPlain(item);
    return this.toEntity(await this.inOrder(plain.id ? [plain.id] : [], () => this.writeStrategy.create(plain)));
  }

  /**
   * For an item that the user may have to save again, since this request or the next one of the same save can fail. A
   * server ignores a second creation, so the later tries send what has changed since the earlier one.
   */
  async createOnce(item: PlainItem): Promise<E> {
    const writes = this.writesTo(item.id);
    const { created } = writes;
    const isPresent = created && (await this.readAgain(item.id));
    this.throwIfForgotten(writes, item.id);
    if (!isPresent) writes.created = deepCopy(item);
    const stored = await (isPresent ? this.updateFrom(created, item) : this.create(item as Changes<E>));
    writes.created = deepCopy(item);
    return stored;
  }

  /**
   * Sends what differs from the item as it was last sent, after the earlier writes to it have ended. Only the id of the
   * given entity is used, since the copy may be stale by then. Returns the changed entity; the cache changes with the
   * event of this write.
   */
  update({ id }: { id?: string }, changes: Update<E>, notFoundMessage?: string): Promise<E> {
    const wanted = this.toPlain(changes);
    return this.change(id, notFoundMessage, (lastSent) => {
      const values = mapValues(wanted, (value, field) =>
        typeof value === 'function' ? (value as (latest: unknown) => unknown)(lastSent[field] ?? []) : value,
      );
      return {
        named: mapValues(values, (value) => (value instanceof Members ? value.members : value)),
        changes: mapValues(values, (value, field) =>
          value instanceof Members ? { ...(lastSent[field] as object | undefined), ...value.members } : value,
        ),
      };
    });
  }

  /**
   * Like `update`, for a copy that somebody has edited since it was `base`. Only these edits are laid over the item, so
   * that a copy which lacks the changes of others does not undo them. `stamp` goes along with any edits, but is none
   * itself.
   */
  updateFrom(base: PlainItem, edited: PlainItem, notFoundMessage?: string, stamp: Partial<PlainItem> = {}): Promise<E> {
    const [given, latter] = deepCopy([base, edited]) as [PlainItem, PlainItem];
    const { type: _, ...fields } = this.entityClass.fields;
    const wanted: WantedChange = (lastSent, known) => {
      const former = known.blurUncertain(given, latter, lastSent);
      const changed = Object.keys(fields).filter((name) => !isEqual(former[name], latter[name]));
      const merged = mergeEdits(former, lastSent, latter);
      if (!changed.length) return { named: {}, changes: {} };
      return {
        named: { ...findChanges(latter, former), ...stamp },
        changes: { ...Object.fromEntries(changed.map((name) => [name, merged[name] ?? null])), ...stamp },
      };
    };
    return this.change(given.id, notFoundMessage, wanted, (id, { isUncertain }) =>
      isUncertain ? this.ask(id) : this.find(id),
    );
  }

  remove(ids: readonly string[], leaderId?: string): Promise<boolean> {
    return this.inOrder(ids, () => {
      this.cache?.removeFromCache(ids);
      return this.writeStrategy.remove(ids, leaderId);
    });
  }

  /**
   * Runs a write that goes past this repository, such as a move of several items, after the earlier writes to the
   * items.
   */
  inOrder<T>(ids: readonly string[], write: () => Promise<T>): Promise<T> {
    return this.order.run(ids, write);
  }

  /** Listens to the type's update events. Lists of changes are ignored, as they are by the cache. */
  confirmWrites(changes?: ItemUpdate): void {
    if (!isItemChanges(changes)) return;
    this.written.get(changes.id)?.confirm(changes);
  }

  /** After a gap in the events: any item may have changed, and no event will confirm what was written before. */
  expire(): void {
    this.cache?.cleanCache();
    for (const writes of this.written.values()) writes.forgetAccepted();
  }

  /** At logout: a write that is still waiting must not be sent with the token of the next user. */
  forgetWrites(): void {
    this.order.cancelWaiting();
    this.written.clear();
  }

  /** Asks again for an item that the cache may hold. The answer replaces it there. */
  async readAgain(id: string): Promise<E | undefined> {
    const item = await this.ask(id);
    return item && this.toEntity(item);
  }

  async getById(id: string | null | undefined): Promise<E | undefined> {
    const item = id ? await this.find(id) : undefined;
    return item && this.toEntity(item);
  }

  /** The options apply only to the items that are not in the cache. */
  async getByIds(ids: readonly string[] | null | undefined, options?: ReadOptions): Promise<E[]> {
    if (!ids?.length) return [];
    const [stored, missing] = this.cache?.getByIds(ids) ?? [[], ids];
    const read = missing.length ? await this.read(this.readStrategy.getByIds(missing, options)) : [];
    return this.toEntities([...stored, ...read]);
  }

  async getByParentPath(path: string | null | undefined, options?: ReadOptions): Promise<E[]> {
    return path ? this.toEntities(await this.readStrategy.getByParentPath(path, options)) : [];
  }

  async getAll(options?: ReadOptions): Promise<E[]> {
    return this.toEntities(await this.readStrategy.getAll(options));
  }

  async getWhere(specification: Specification, options?: ReadOptions): Promise<E[]> {
    return this.toEntities(await this.readStrategy.getWhere(specification, options));
  }

  async findWhere(specification: Specification, options?: ReadOptions): Promise<E[]> {
    return this.toEntities(await this.readStrategy.findWhere(specification, options));
  }

  async findWhereWithParentPath(path: string, specification: Specification, options?: ReadOptions): Promise<E[]> {
    return this.toEntities(await this.readStrategy.findWhereWithParentPath(path, specification, options));
  }

  async search(specification: Specification, options?: ReadOptions): Promise<E[]> {
    return this.toEntities(await this.readStrategy.search(specification, options));
  }

  /** Spares making entities of thousands of items that nobody looks at. */
  async countWhereWithParentPath(path: string, specification: Specification, options?: ReadOptions): Promise<number> {
    return (await this.readStrategy.findWhereWithParentPath(path, specification, options)).length;
  }

  getItemsForFilter(name: string, specification: Specification, options?: ReadOptions): Promise<PlainItem[]> {
    return this.readStrategy.getItemsForFilter(name, specification, options);
  }

  count(specification: Specification): Promise<number> {
    return this.readStrategy.count(specification);
  }

  toEntity(plain: PlainItem): E {
    return EntityMapper.toDomainEntity(this.entityClass, plain);
  }

  toEntities(plains: readonly PlainItem[]): E[] {
    return EntityMapper.toDomainEntities(this.entityClass, plains);
  }

  private async find(id: string): Promise<PlainItem | undefined> {
    return this.cache?.getById(id) ?? this.ask(id);
  }

  private async ask(id: string): Promise<PlainItem | undefined> {
    const [item] = await this.read(this.readStrategy.getById(id).then((found) => (found ? [found] : [])));
    if (!item) this.cache?.removeFromCache([id]);
    return item;
  }

  private read(items: Promise<PlainItem[]>): Promise<PlainItem[]> {
    return this.cache?.addFrom(items) ?? items;
  }

  private async change(
    id: string | undefined,
    notFoundMessage = 'Item for update not found',
    wanted: WantedChange,
    read: (id: string, known: ItemWrites) => Promise<PlainItem | undefined> = (each) => this.find(each),
  ): Promise<E> {
    if (!id) throw new ClientException(notFoundMessage);
    return this.order.run([id], async () => {
      const writes = this.writesTo(id);
      // Taken before the read: an event that arrives meanwhile may confirm a value that the answer lacks.
      const known = writes.snapshot();
      const stored = await read(id, known);
      this.throwIfForgotten(writes, id);
      if (!stored) throw new ClientException(notFoundMessage);

      const record = known.applyTo(stored);
      // A clone holds computed values as they are now: the original file name of a plan must not follow its new name.
      const entity = EntityMapper.cloneEntity(this.toEntity(record));
      const lastSent = EntityMapper.toPlainObject(entity);
      const { named, changes } = wanted(lastSent, known);
      if (!Object.keys(changes).length) return entity;
      const changed = EntityMapper.toPlainObject(EntityMapper.updateFields(entity, changes));
      // In this order: an uncertain value must be sent even if it looks unchanged.
      const [before, after] = omitMadeUp(known.omitUncertain(lastSent, named), changed, record);
      await writes.send(before, after, () => this.writeStrategy.update(before, after, changes, known.isUncertain));
      return entity;
    });
  }

  /** Rejects like a cancelled request. */
  private throwIfForgotten(writes: ItemWrites, id: string): void {
    if (this.written.get(id) !== writes) throw undefined;
  }

  private writesTo(id: string): ItemWrites {
    const writes = this.written.get(id) ?? new ItemWrites();
    this.written.set(id, writes);
    return writes;
  }

  /** Copies deeply: the caller may change the object while the write waits. */
  private toPlain(item: Changes<E> | Update<E>): Partial<PlainItem> {
    if (item instanceof this.entityClass) return EntityMapper.toPlainObject(item);
    return deepCopy({ ...item }) as Partial<PlainItem>;
  }
}
