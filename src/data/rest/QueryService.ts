import { QueryBuilder, type QueryParams } from '~/server/rest/QueryBuilder';
import type { RestService } from '~/server/rest/RestService';

/** Runs the query that a configurable view keeps on the platform server. */
export class QueryService {
  constructor(
    private readonly restService: RestService,
    private readonly resourcePath: string,
  ) {}

  getByViewId(viewId: string, parameters: QueryParams = {}): Promise<unknown> {
    const path = QueryBuilder.addParams(`${this.resourcePath}/execute`, { id: viewId, ...parameters });
    return this.restService.get(path).asPromise();
  }
}
