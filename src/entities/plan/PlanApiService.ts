import { BaseApiService } from '~/server/rest/BaseApiService';
import { MAY_BE_CREATED } from '~/server/rest/failures/RequestFailure';
import { ANSWER_TIMEOUT_MS } from '~/server/rest/RestService';
import type { PlainItem } from '~/data/core/entity/PlainItem';

export class PlanApiService extends BaseApiService<PlainItem> {
  clonePlan(planId: string, destination: string): Promise<unknown> {
    const data = { destination: [destination], source: [planId] };
    const limit = { timeout: ANSWER_TIMEOUT_MS, timeoutErrorMessage: MAY_BE_CREATED };
    return this.restService.post(`${this.resourcePath}/copy`, { data, ...limit }).asPromise();
  }
}
