import type { QueryElement } from '~/kernel/bridge/PhoneBridge';
import type { RestService } from '~/server/rest/RestService';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { FieldSpecification } from '../core/specification/FieldSpecification';
import { type Operator, Operators } from '../core/specification/Operators';
import type { Specification } from '../core/specification/Specification';
import { SpecificationBuilder } from '../core/specification/SpecificationBuilder';
import { ExtraInfoApiService } from './ExtraInfoApiService';
import type { ExtraInfoCache } from './ExtraInfoCache';
import type { ExtraInfos } from './ExtraInfos';
import type { Descendant } from './SubExtraInfoCache';

/** The phone's database, as far as it is needed here. */
export interface LocalTables {
  read(table: string, specification: Specification): Promise<readonly object[]>;
  /** Resolves with undefined if the phone cannot count. */
  countByQuery?(table: string, query: readonly QueryElement[]): Promise<number | undefined>;
}

/** Gets the summaries of one type: from the server, or without a connection from what the phone keeps. */
export abstract class ExtraInfoService<Type extends keyof ExtraInfos = keyof ExtraInfos> {
  abstract readonly type: Type;
  protected abstract readonly field: string;
  protected abstract readonly cache: ExtraInfoCache<ExtraInfos[Type]>;
  private readonly api: ExtraInfoApiService;

  constructor(
    restService: Pick<RestService, 'get'>,
    protected readonly database?: LocalTables,
    private readonly isOnline: () => boolean = OnlineCheck.isOnline,
  ) {
    this.api = new ExtraInfoApiService(restService);
  }

  canGetExtraInfo(): boolean {
    return true;
  }

  async getExtraInfo(ids: readonly string[], includeChild: boolean): Promise<ExtraInfos[Type][]> {
    if (!ids.length || !this.canGetExtraInfo()) return [];
    if (this.isOnline()) {
      // The cache knows only ids, and would have the server asked for the tasks.
      const changed = await this.findChanged(ids);
      const others = ids.filter((id) => !changed.includes(id));
      const own = changed.length ? await this.getExtraInfoFromDatabase(changed, includeChild) : [];
      if (!others.length) return own;
      return [...own, ...(await this.api.getExtraInfo<ExtraInfos[Type]>(others, this.type, this.field, includeChild))];
    }
    const [found, missing] = await this.cache.getByIds(ids, includeChild);
    return missing.length ? [...found, ...(await this.getExtraInfoFromDatabase(missing, includeChild))] : found;
  }

  /** Those of which the phone has changes that the server would not count yet. */
  protected findChanged(_ids: readonly string[]): Promise<string[]> {
    return Promise.resolve([]);
  }

  /** Fills the cache with the items that it reads, too. */
  protected abstract getExtraInfoFromDatabase(
    ids: readonly string[],
    includeChild: boolean,
  ): Promise<ExtraInfos[Type][]>;

  protected getEntitiesByIdsFromDatabase(ids: readonly string[], table: string): Promise<Descendant[]> {
    return this.read(table, new SpecificationBuilder().field('id').hasAnyOf(ids).asSpecification());
  }

  protected getEntitiesByAncestryFromDatabase(
    path: string,
    table: string,
    operator: Operator = Operators.STARTS_WITH,
  ): Promise<Descendant[]> {
    return this.read(table, new FieldSpecification('ancestry', operator, path));
  }

  private async read(table: string, specification: Specification): Promise<Descendant[]> {
    return ((await this.database?.read(table, specification)) ?? []) as Descendant[];
  }
}
