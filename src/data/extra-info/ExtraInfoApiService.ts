import type { RestService } from '~/server/rest/RestService';
import { ExtraInfoMapper } from './ExtraInfoMapper';

export class ExtraInfoApiService {
  readonly resourceName = 'extra';

  constructor(private readonly restService: Pick<RestService, 'get'>) {}

  async getExtraInfo<Info extends { id: string }>(
    ids: readonly string[],
    type: string,
    field: string,
    includeChild = false,
  ): Promise<Info[]> {
    const request = this.restService.get<Record<string, unknown>[]>(`/${this.resourceName}/${type}`, {
      queryParams: { ids, includeChild },
    });
    return ExtraInfoMapper.toDomainEntities<Info>(await request.asPromise(), field);
  }
}
