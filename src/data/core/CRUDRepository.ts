import type { EntityClass } from './entityClass';
import { EntityMapper } from './EntityMapper';
import type { PlainItem } from './PlainItem';
import type { ReadOptions } from './ReadOptions';
import type { ReadStrategy } from './ReadStrategy';
import type { RepositoryCache } from './RepositoryCache';
import type { Specification } from './Specification';
import type { TypedIdentifiable } from './TypedIdentifiable';
import type { WriteStrategy } from './WriteStrategy';

/** Some fields of an entity; null empties one. */
export type Changes<E> = { [Name in keyof E]?: Name extends 'id' ? E[Name] : E[Name] | null };

/** Reads and writes the items of one type. Its callers get entities, the strategies plain records. */
export class CRUDRepository<E extends TypedIdentifiable = TypedIdentifiable> {
  constructor(
    private readonly entityClass: EntityClass<E>,
    private readStrategy: ReadStrategy,
    private readonly writeStrategy: WriteStrategy,
    private readonly cache?: RepositoryCache,
  ) {}

  setReadStrategy(strategy: ReadStrategy): void {
    this.readStrategy = strategy;
  }

  async create(item: Changes<E>): Promise<E> {
    return this.toEntity(await this.writeStrategy.create(this.toPlain(item)));
  }

  /** Answers the entity with the changes; the cache and the screens follow the event of this change. */
  async update(entity: E, changes: Changes<E>): Promise<E> {
    const changed = EntityMapper.updateFields(EntityMapper.cloneEntity(entity), changes);
    const [before, after] = EntityMapper.toPlainObjects([entity, changed]);
    await this.writeStrategy.update(before!, after!, this.toPlain(changes));
    return changed;
  }

  remove(ids: readonly string[]): Promise<boolean> {
    this.cache?.removeFromCache(ids);
    return this.writeStrategy.remove(ids);
  }

  async getById(id: string | null | undefined): Promise<E | undefined> {
    if (!id) return undefined;
    const stored = this.cache?.getById(id);
    if (stored) return this.toEntity(stored);
    const [item] = await this.read(this.readStrategy.getById(id).then((found) => (found ? [found] : [])));
    return item && this.toEntity(item);
  }

  /** The options hold for what is read, not for what is in the cache. */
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

  private read(items: Promise<PlainItem[]>): Promise<PlainItem[]> {
    return this.cache?.addFrom(items) ?? items;
  }

  private toPlain(item: Changes<E>): Partial<PlainItem> {
    return item instanceof this.entityClass ? EntityMapper.toPlainObject(item) : ({ ...item } as Partial<PlainItem>);
  }
}
