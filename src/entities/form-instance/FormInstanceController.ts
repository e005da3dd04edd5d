import { logFailure } from '~/server/rest/failures/logFailure';
import type { ContextParts } from '~/data/core/ContextDescription';
import type { FormInstance, FormInstanceDto } from './FormInstance';
import type { FormInstanceRepository } from './FormInstanceRepository';
import type { StoredFormInstance } from './StoredFormInstance';

type Parts = ContextParts<StoredFormInstance, unknown, unknown, FormInstanceRepository>;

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

  /** Returns the instance as it would be stored if the user opened it now and saved it. */
  complete(plain: Partial<FormInstanceDto>): Promise<object> {
    return this.repository.complete(plain);
  }

  async removeFormInstances(ids: readonly string[]): Promise<void> {
    await this.repository.remove(ids);
  }

  /**
   * For the forms of items that are gone already. Never rejects: nobody sees such a form any more. On a phone, they
   * stay if the server refuses to remove `itemId`, the first of these items.
   */
  async removeOrphans(ids: readonly string[], itemId?: string): Promise<void> {
    try {
      await this.repository.remove(ids, itemId);
    } catch (failure) {
      logFailure('the forms of removed items could not be removed', failure);
    }
  }
}
