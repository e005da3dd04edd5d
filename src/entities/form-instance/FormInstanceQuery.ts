import { platform } from '~/kernel/base/platform';
import { type Filters, matchAll } from '~/data/core/specification/matchAll';
import { Query } from '~/data/core/specification/Query';
import type { ReadOptions } from '~/data/core/ReadOptions';
import type { FormInstance } from './FormInstance';
import type { FormInstanceRepository } from './FormInstanceRepository';
import type { StoredFormInstance } from './StoredFormInstance';

/** The instances come with the hooks of their form if `withHooks` is true. The common reads give plain records. */
export class FormInstanceQuery extends Query<StoredFormInstance> {
  constructor(protected override readonly repository: FormInstanceRepository) {
    super(repository);
  }

  async getWhereFormInstanceList(filters: Filters, options?: ReadOptions, withHooks = false): Promise<FormInstance[]> {
    return this.repository.toFormInstances(await this.search(matchAll(filters), options), withHooks);
  }

  async getFormInstanceById(id: string | null | undefined, withHooks = false): Promise<FormInstance | undefined> {
    const stored = await this.getById(id);
    return stored && this.repository.toFormInstance(stored, withHooks);
  }

  /** For a form that opens: a browser hears of no change that was made while its connection was lost. */
  async getLatestFormInstance(id: string, withHooks = false): Promise<FormInstance | undefined> {
    if (platform.isNative) return this.getFormInstanceById(id, withHooks);
    const stored = await this.repository.readAgain(id);
    return stored && this.repository.toFormInstance(stored, withHooks);
  }

  async getFormInstancesByIds(
    ids: readonly string[] | null | undefined,
    options?: ReadOptions,
    withHooks = false,
  ): Promise<FormInstance[]> {
    return this.repository.toFormInstances(await this.getByIds(ids, options), withHooks);
  }
}
