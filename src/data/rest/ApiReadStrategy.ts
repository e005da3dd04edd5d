import { isRestoreMode } from '~/kernel/ports/isRestoreMode';
import type { BaseApiService } from '~/server/rest/BaseApiService';
import type { QueryParams } from '~/server/rest/QueryBuilder';
import { RequestUtils } from '~/server/rest/RequestUtils';
import type { PlainItem } from '../core/entity/PlainItem';
import type { ReadOptions } from '../core/ReadOptions';
import type { ReadStrategy } from '../core/ReadStrategy';
import type { Specification } from '../core/specification/Specification';
import { SpecificationUtils } from '../core/specification/SpecificationUtils';

/** Reads from the type's REST resource. */
export class ApiReadStrategy<
  Api extends BaseApiService<PlainItem> = BaseApiService<PlainItem>,
> implements ReadStrategy {
  constructor(protected readonly api: Api) {}

  getAll(options?: ReadOptions): Promise<PlainItem[]> {
    return this.getItems({}, options);
  }

  async getById(id: string): Promise<PlainItem | undefined> {
    const [item] = await this.getItems({ ids: [id], limit: 1 });
    return item;
  }

  async getByIds(ids: readonly string[], options?: ReadOptions): Promise<PlainItem[]> {
    return ids.length ? this.getItems({ ids }, options) : [];
  }

  async getByParentPath(path: string, options?: ReadOptions): Promise<PlainItem[]> {
    return path ? this.getItems({ parentPath: path }, options) : [];
  }

  async getWhere(specification: Specification, options?: ReadOptions): Promise<PlainItem[]> {
    if (SpecificationUtils.isUnsatisfiable(specification)) return [];
    return this.getItems(this.toParams(specification), options);
  }

  async findWhere(specification: Specification, options?: ReadOptions): Promise<PlainItem[]> {
    if (SpecificationUtils.isUnsatisfiable(specification)) return [];
    return this.api.find(this.withOptions(this.toParams(specification), options)).asPromise();
  }

  async findWhereWithParentPath(
    path: string,
    specification: Specification,
    options?: ReadOptions,
  ): Promise<PlainItem[]> {
    if (SpecificationUtils.isUnsatisfiable(specification)) return [];
    return this.api.find(this.withOptions({ parentPath: path, ...this.toParams(specification) }, options)).asPromise();
  }

  /** Unlike the other reads, it names the operator of every condition, and the sort travels as `field` and `order`. */
  async search(specification: Specification, options: ReadOptions = {}): Promise<PlainItem[]> {
    if (SpecificationUtils.isUnsatisfiable(specification)) return [];
    const conditions = SpecificationUtils.extractParamsFromSpecification(specification);
    const params = conditions.map((param) => param.toFilterQueryParam() ?? param.toQueryParam());
    const [sort] = [options.sort ?? []].flat();
    const includeArchived = isRestoreMode() || options.includeArchived;
    return this.api
      .search(Object.assign({ includeArchived }, ...params, options.pagination, sort) as QueryParams)
      .asPromise();
  }

  /** Archived items add no values to a filter, even while the archive is shown. */
  async getItemsForFilter(name: string, specification: Specification, options?: ReadOptions): Promise<PlainItem[]> {
    if (SpecificationUtils.isUnsatisfiable(specification)) return [];
    const params = this.withOptions(this.toParams(specification), options);
    return this.api.getItemsForFilter(name, { ...params, includeArchived: options?.includeArchived }).asPromise();
  }

  async count(specification: Specification): Promise<number> {
    return (await this.getWhere(specification)).length;
  }

  protected getItems(params: QueryParams, options?: ReadOptions): Promise<PlainItem[]> {
    return this.api.getItems(this.withOptions(params, options)).asPromise();
  }

  /** Only comparisons put their operator into the parameter's name; all other conditions are sent as "field=value". */
  protected toParams(specification: Specification): QueryParams {
    const conditions = SpecificationUtils.extractParamsFromSpecification(specification);
    const { id, ...params } = Object.assign(
      {},
      ...conditions.map((param) => (param.isFilterOperator() ? param.toFilterQueryParam() : param.toQueryParam())),
    ) as QueryParams;
    return id === undefined ? params : { ...params, ids: id };
  }

  protected withOptions(params: QueryParams, options: ReadOptions = {}): QueryParams {
    const { pagination, includeArchived, withNumericOrdering } = options;
    return {
      ...params,
      limit: pagination?.limit ?? params.limit,
      offset: pagination?.offset,
      ...RequestUtils.createSortOptions(options as Parameters<typeof RequestUtils.createSortOptions>[0]),
      includeArchived: isRestoreMode() || includeArchived,
      withNumericOrdering,
    };
  }
}
