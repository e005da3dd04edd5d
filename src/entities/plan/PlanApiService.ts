import { BaseApiService } from '~/server/rest/BaseApiService';
import type { PlainItem } from '~/data/core/entity/PlainItem';

export class PlanApiService extends BaseApiService<PlainItem> {
  clonePlan(planId: string, destination: string): Promise<unknown> {
    const data = { destination: [destination], source: [planId] };
    return this.restService.post(`${this.resourcePath}/copy`, { data }).asPromise();
  }
}
