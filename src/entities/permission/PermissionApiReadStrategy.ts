import { CurrentUser } from '~/server/session/CurrentUser';
import type { PlainItem } from '~/data/core/PlainItem';
import { ApiReadStrategy } from '~/data/rest/ApiReadStrategy';

export class PermissionApiReadStrategy extends ApiReadStrategy {
  /** The current user's, whatever the options. */
  override getAll(): Promise<PlainItem[]> {
    return this.getItems({ userId: CurrentUser.getUserId() });
  }
}
