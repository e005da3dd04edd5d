import { AbstractApplicationService } from '~/data/core/AbstractApplicationService';
import { ClientException } from '~/kernel/base/ClientException';
import { uploadPlans } from '~/kernel/ports/uploadPlans';
import type { Plan } from './Plan';

/** A plan comes into being when its file is uploaded. */
export class PlanService extends AbstractApplicationService<Plan> {
  override create(): Promise<never> {
    return Promise.reject(new ClientException("Error! Can't create plan. Please, use addNewPlan method"));
  }

  /** `pId` is the folder or project that receives the plans. */
  addNewPlan({ pId, files }: { pId: string; files: readonly File[] }): void {
    uploadPlans(pId, files);
  }
}
