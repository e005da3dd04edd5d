import { CurrentUser } from '~/server/session/CurrentUser';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import { ApiReadStrategy } from '~/data/rest/ApiReadStrategy';

export class PermissionApiReadStrategy extends ApiReadStrategy {
  /** Always reads the current user's permissions, and ignores any options. */
  override getAll(): Promise<PlainItem[]> {
    return this.getItems({ userId: CurrentUser.getUserId() });
  }
}
