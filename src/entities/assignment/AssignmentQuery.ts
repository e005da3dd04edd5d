import type { BaseApiService } from '~/server/rest/BaseApiService';
import type { CRUDRepository } from '~/data/core/CRUDRepository';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import { Query } from '~/data/core/specification/Query';
import type { Assignment } from './Assignment';

export class AssignmentQuery extends Query<Assignment> {
  constructor(
    repository: CRUDRepository<Assignment>,
    private readonly api: BaseApiService<PlainItem>,
  ) {
    super(repository);
  }

  /** Asks the server, on a phone too: what is kept here may lack the changes of the last minutes. */
  async getLatest(id: string): Promise<Assignment | undefined> {
    const [assignment] = this.repository.toEntities(await this.api.getItems({ ids: [id] }));
    return assignment;
  }
}
