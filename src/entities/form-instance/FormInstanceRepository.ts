import { mapInSlices } from '~/kernel/async/mapInSlices';
import { ClientException } from '~/kernel/base/ClientException';
import { CurrentUser, type UserWithClaims } from '~/server/session/CurrentUser';
import { CRUDRepository } from '~/data/core/CRUDRepository';
import type { ReadOptions } from '~/data/core/ReadOptions';
import type { Specification } from '~/data/core/specification/Specification';
import { FormHooks } from '../hook/FormHooks';
import { FormInstance, type FormInstanceDto } from './FormInstance';
import type { StoredFormInstance } from './StoredFormInstance';

function getUser(action: string): UserWithClaims {
  const user = CurrentUser.getCurrentUserWithParsedToken();
  if (!user) throw new ClientException(`formInstance ${action} error: current user not found`);
  return user;
}

/** The hook "onSave" may shape everything but what the instance is. */
const toStored = (instance: FormInstance) => ({
  formId: instance.formId,
  ...instance.onSave(),
  id: instance.id,
});

/** Stores filled forms as any other item, and makes the instances that follow the hooks of their form. */
export class FormInstanceRepository extends CRUDRepository<StoredFormInstance> {
  /** In slices, because a large board has 20,000 instances. */
  override async search(specification: Specification, options?: ReadOptions): Promise<StoredFormInstance[]> {
    return mapInSlices(await this.readStrategy.search(specification, options), (plain) => this.toEntity(plain));
  }

  /** The instances share the user and the hooks: a list makes hundreds of them. */
  async toFormInstances(
    plains: readonly Partial<FormInstanceDto>[],
    withHooks: boolean,
    action = 'toEntity',
  ): Promise<FormInstance[]> {
    const formIds = withHooks ? [...new Set(plains.map(({ formId }) => formId))] : [];
    const hooks = new Map(await Promise.all(formIds.map(async (id) => [id, await FormHooks.getHooks(id)] as const)));
    const user = getUser(action);
    return mapInSlices(plains, (plain) => new FormInstance(plain, user, hooks.get(plain.formId)));
  }

  async toFormInstance(plain: Partial<FormInstanceDto>, withHooks: boolean, action?: string): Promise<FormInstance> {
    const [instance] = await this.toFormInstances([plain], withHooks, action);
    return instance!;
  }

  async complete(plain: Partial<FormInstanceDto>): Promise<object> {
    return toStored(await this.toFormInstance(plain, true));
  }

  async createFormInstance(instance: FormInstance, withHooks: boolean): Promise<FormInstance> {
    instance.canSave();
    const stored = await this.createOnce(toStored(instance));
    return this.toFormInstance(stored, withHooks);
  }

  /**
   * Sends what has changed since the instance was loaded. Returns it as the server will have it; further edits belong
   * to that object, since the given one would be compared with its old state again.
   */
  async updateFormInstance(instance: FormInstance, withHooks: boolean): Promise<FormInstance> {
    getUser('update');
    instance.canSave();
    // A list that is still being read tells by this date that its version is older.
    const stored = await this.updateFrom(instance.base, toStored(instance), '', { updatedDate: Date.now() });
    return this.toFormInstance(stored, withHooks);
  }
}
