import { makeLogger } from '~/kernel/base/makeLogger';
import type { ContextParts } from '~/data/core/ContextDescription';
import type { FormInstance, FormInstanceDto } from './FormInstance';
import type { FormInstanceRepository } from './FormInstanceRepository';
import type { StoredFormInstance } from './StoredFormInstance';

type Parts = ContextParts<StoredFormInstance, unknown, unknown, FormInstanceRepository>;

const logger = makeLogger('formInstance-controller');

/** The instances follow the hooks of their form only when `withHooks` is true. */
export class FormInstanceController {
  private readonly repository;

  constructor({ repository }: Pick<Parts, 'repository'>) {
    this.repository = repository;
  }

  /** A new instance, which is not saved yet. The form's hooks may fill it in from the initial data. */
  async createEntity(data: Partial<FormInstanceDto>, initData?: object, withHooks = false): Promise<FormInstance> {
    const instance = await this.repository.toFormInstance(data, withHooks, 'createEntity');
    instance.onCreate(initData);
    return instance;
  }

  createFormInstance(instance: FormInstance, withHooks = false): Promise<FormInstance> {
    return this.repository.createFormInstance(instance, withHooks);
  }

  /** Go on with the returned instance: its next update is compared with what this one has sent. */
  updateFormInstance(instance: FormInstance, withHooks = false): Promise<FormInstance> {
    return this.repository.updateFormInstance(instance, withHooks);
  }

  /** Never rejects: the list shows what is left. */
  async removeFormInstances(ids: readonly string[]): Promise<void> {
    try {
      await this.repository.remove(ids);
    } catch (failure) {
      logger.error('the instances could not be removed', failure);
    }
  }
}
