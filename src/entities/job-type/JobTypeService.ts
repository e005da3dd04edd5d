import { QueryBuilder } from '~/server/rest/QueryBuilder';
import type { RestService } from '~/server/rest/RestService';

/** A kind of work, or a folder of them, with further fields of the accounting system. */
export interface JobTypeRecord {
  id: string;
  name?: string;
  [field: string]: unknown;
}

/** Reads the kinds of work that contracts allow. */
export class JobTypeService {
  constructor(private readonly restService: Pick<RestService, 'get'>) {}

  async get(contracts?: readonly string[], text?: string, limit?: number, offset?: number): Promise<JobTypeRecord[]> {
    const path = text ? '/1c/jobtype/search' : '/1c/jobtype';
    const request = this.restService.get<{ response: JobTypeRecord[] }>(
      QueryBuilder.addParams(path, { contracts, limit, offset, text }),
    );
    return (await request.asPromise()).response;
  }
}
