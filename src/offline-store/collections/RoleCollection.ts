import { ObjectType } from '~/vocabulary/ObjectType';
import { AbstractCollection } from './AbstractCollection';

export const RoleCollection = new AbstractCollection({
  name: 'roles',
  kind: ObjectType.ROLE,
  load: 'roles',
  priority: 15,
});
