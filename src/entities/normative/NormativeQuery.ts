/*
 * Adds to the usual query of normatives a search that goes straight to the API service instead of
 * through the repository's reading.
 */
import type { BaseApiService } from '~/server/rest/BaseApiService';
import type { QueryParams } from '~/server/rest/QueryBuilder';
import type { CRUDRepository } from '~/data/core/CRUDRepository';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import { Query } from '~/data/core/specification/Query';
import type { Normative } from './Normative';

export class NormativeQuery extends Query<Normative> {
  constructor(
    repository: CRUDRepository<Normative>,
    private readonly api: BaseApiService<PlainItem>,
  ) {
    super(repository);
  }

  /** Asks the server, on a phone too. */
  async find(parameters: QueryParams): Promise<Normative[]> {
    // The API gives plain items; the repository turns them into Normative objects, so that getters
    // such as originalDocument work.
    return this.repository.toEntities(await this.api.find(parameters));
  }
}
