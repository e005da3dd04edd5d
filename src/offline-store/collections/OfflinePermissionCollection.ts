import { ObjectType } from '~/vocabulary/ObjectType';
import { AbstractCollection } from './AbstractCollection';

/** The rights as the older store keeps them. Access checks have a collection of their own. */
export const OfflinePermissionCollection = new AbstractCollection({
  name: 'permissions',
  kind: ObjectType.PERMISSION,
  load: 'permissions',
  priority: 0,
});
