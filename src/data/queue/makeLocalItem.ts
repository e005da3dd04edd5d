import { CurrentUser } from '~/server/session/CurrentUser';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { PlainItem } from '../core/entity/PlainItem';

/** Adds what the server will add to a new item, and what rights and lists ask for. */
export const makeLocalItem = (type: string, item: PlainItem, createdDate: number): PlainItem => ({
  ...item,
  type,
  createdDate: item.createdDate ?? createdDate,
  owner: item.owner ?? CurrentUser.getUserId(),
  // A list sorted by the latest change would end with a task that has none.
  ...(type === ObjectType.TASK && { lastModifiedDate: createdDate }),
});
