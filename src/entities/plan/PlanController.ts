import { tellIfCreated } from '~/server/rest/failures/tellIfCreated';
import type { ContextParts } from '~/data/core/ContextDescription';
import { renameItem } from '../renameItem';
import type { Plan } from './Plan';
import type { PlanApiService } from './PlanApiService';

type Parts = Pick<ContextParts<Plan, PlanApiService, unknown>, 'service' | 'repository' | 'api'>;

/** Changes plans; a new plan is created by uploading its file. Failures reach the caller, who shows them. */
export class PlanController {
  private readonly service;
  private readonly repository;
  private readonly api;

  constructor({ service, repository, api }: Parts) {
    this.service = service;
    this.repository = repository;
    this.api = api;
  }

  updatePlan(id: string, name: string): Promise<Plan> {
    return renameItem(this.repository, id, name);
  }

  /** Copies the plan into a folder or a project. */
  async clonePlan(planId: string, destination: string): Promise<void> {
    await tellIfCreated(() => this.api.clonePlan(planId, destination));
  }

  removePlan(ids: readonly string[]): Promise<boolean> {
    return this.service.remove(ids);
  }

  erasePlan(ids: readonly string[]): Promise<unknown> {
    return this.service.erase(ids);
  }

  restorePlan(ids: readonly string[]): Promise<unknown> {
    return this.service.restore(ids);
  }
}
