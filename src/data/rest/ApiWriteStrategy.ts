import type { BaseApiService } from '~/server/rest/BaseApiService';
import { createPatch } from '~/server/rest/createPatch';
import type { PlainItem } from '../core/entity/PlainItem';
import type { WriteStrategy } from '../core/WriteStrategy';
import { sendPatch } from './sendPatch';

/** Writes to the type's REST resource at once. */
export class ApiWriteStrategy implements WriteStrategy {
  constructor(private readonly api: BaseApiService<PlainItem>) {}

  create(item: Partial<PlainItem>): Promise<PlainItem> {
    return this.api.createItem(item as PlainItem).asPromise();
  }

  async update(before: PlainItem, after: PlainItem): Promise<PlainItem | undefined> {
    const [item] = await sendPatch(this.api, [before.id], createPatch(before, after));
    return item;
  }

  async remove(ids: readonly string[]): Promise<boolean> {
    return Boolean(await this.api.deleteItem(ids));
  }
}
