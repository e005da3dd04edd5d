import { isFinal } from '~/server/rest/failures/isFinal';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { whileAnswering } from '~/server/session/whileAnswering';
import { ObjectType } from '~/vocabulary/ObjectType';
import { AndSpecification } from '../core/specification/AndSpecification';
import type { ContextDescription } from '../core/ContextDescription';
import { FieldSpecification } from '../core/specification/FieldSpecification';
import { Operators } from '../core/specification/Operators';
import type { PlainItem } from '../core/entity/PlainItem';
import type { ReadOptions } from '../core/ReadOptions';
import type { ReadStrategy } from '../core/ReadStrategy';
import type { Specification } from '../core/specification/Specification';
import { SpecificationUtils } from '../core/specification/SpecificationUtils';
import type { RealmDatabaseWrapper } from './RealmDatabaseWrapper';

type Description = Pick<
  ContextDescription,
  'name' | 'entity' | 'canReadItem' | 'asksServerFirst' | 'searchesServerFirst'
>;

/** What the user has changed here and the server does not have yet. */
interface Unsent {
  has(type: string): Promise<boolean>;
  layOver(type: string, items: readonly PlainItem[], wantedIds?: readonly string[]): Promise<PlainItem[]>;
}

type Read = () => Promise<PlainItem[]>;

const below = (path: string) => new FieldSpecification('ancestry', Operators.STARTS_WITH, path);

/**
 * Reads a type of which the phone has a whole copy. Pages and sorted lists come from the copy at once; everything else
 * from the server, and from the copy when the server does not answer, or does not have the user's latest changes yet.
 */
export class DatabaseReadStrategy implements ReadStrategy {
  private readonly table: string;

  constructor(
    private readonly description: Description,
    private readonly online: ReadStrategy,
    private readonly database: Pick<RealmDatabaseWrapper, 'read'>,
    private readonly unsent: Unsent,
  ) {
    this.table = description.name;
  }

  getAll(options?: ReadOptions): Promise<PlainItem[]> {
    return this.readList(
      () => this.online.getAll(options),
      () => this.read(SpecificationUtils.findAll(), options),
    );
  }

  async getById(id: string): Promise<PlainItem | undefined> {
    const readCopy = () => this.read(SpecificationUtils.findById(id));
    const ask = async () => {
      const found = await this.online.getById(id);
      return found ? [found] : readCopy();
    };
    // A notice may name a task that is not here yet, and is tapped before the phone has noticed that it has a signal
    // again.
    const isMissing = this.table === ObjectType.TASK && OnlineCheck.isSilent() && !(await readCopy()).length;
    const [item] = await this.unsent.layOver(this.table, await this.askServer(ask, readCopy, isMissing));
    return item;
  }

  async getByIds(ids: readonly string[], options?: ReadOptions): Promise<PlainItem[]> {
    if (!ids?.length) return [];
    return this.readItems(
      () => this.online.getByIds(ids, options),
      () => this.read(new FieldSpecification('id', Operators.ANY_OF, ids)),
      ids,
    );
  }

  async getByParentPath(path: string, options?: ReadOptions): Promise<PlainItem[]> {
    if (options) return this.read(below(path), options);
    return this.readList(
      () => this.online.getByParentPath(path),
      () => this.read(below(path)),
    );
  }

  async getWhere(specification: Specification, options?: ReadOptions): Promise<PlainItem[]> {
    if (options && !this.description.asksServerFirst) return this.read(specification, options);
    return this.readList(
      () => this.online.getWhere(specification, options),
      () => this.read(specification, options),
    );
  }

  async findWhere(specification: Specification, options?: ReadOptions): Promise<PlainItem[]> {
    if (options) return this.getWhere(specification, options);
    return this.readList(
      () => this.online.findWhere(specification),
      () => this.read(specification),
    );
  }

  findWhereWithParentPath(path: string, specification: Specification, options?: ReadOptions): Promise<PlainItem[]> {
    const readCopy = () => {
      const both = new AndSpecification();
      both.add(below(path));
      both.add(specification);
      return this.read(both, options);
    };
    if (options?.fromCopy) return readCopy();
    const ask = () => this.online.findWhereWithParentPath(path, specification, options);
    // The copy would find nothing by a field that only the server has.
    return this.knowsFields(specification) ? this.readList(ask, readCopy) : ask();
  }

  search(specification: Specification, options?: ReadOptions): Promise<PlainItem[]> {
    const readCopy = () => this.read(specification, options);
    if (options || !this.description.searchesServerFirst) return readCopy();
    return this.readList(() => this.online.search(specification), readCopy);
  }

  getItemsForFilter(name: string, specification: Specification, options?: ReadOptions): Promise<PlainItem[]> {
    return this.askServer(
      () => this.online.getItemsForFilter(name, specification, options),
      async () => [],
    );
  }

  async count(specification: Specification): Promise<number> {
    return (await this.getWhere(specification)).length;
  }

  private knowsFields(specification: Specification): boolean {
    const { fields } = this.description.entity;
    return SpecificationUtils.extractParamsFromSpecification(specification).every(
      ({ fieldName }) => !fieldName || fieldName in fields,
    );
  }

  private async readItems(ask: Read, readCopy: Read, wantedIds?: readonly string[]): Promise<PlainItem[]> {
    return this.unsent.layOver(this.table, await this.askServer(ask, readCopy), wantedIds);
  }

  /** The server would leave out what it does not have yet, and could not sort it in. */
  private async readList(ask: Read, readCopy: Read): Promise<PlainItem[]> {
    return (await this.unsent.has(this.table)) ? readCopy() : this.askServer(ask, readCopy);
  }

  private async askServer(ask: Read, readCopy: Read, isMissing = false): Promise<PlainItem[]> {
    try {
      return await whileAnswering(ask, isMissing);
    } catch (failure) {
      if (isFinal(failure)) throw failure;
      return readCopy();
    }
  }

  private async read(specification: Specification, options: ReadOptions = {}): Promise<PlainItem[]> {
    const { pagination, ...others } = options;
    const { canReadItem } = this.description;
    if (!canReadItem) return (await this.database.read(this.table, specification, options)) as PlainItem[];
    // A page that lost some of its items would pass for the last one.
    const rows = (await this.database.read(this.table, specification, others)) as PlainItem[];
    const { limit, offset = 0 } = pagination ?? {};
    return rows.filter(canReadItem).slice(offset, limit ? offset + limit : undefined);
  }
}
