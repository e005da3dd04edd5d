import { ObjectType } from '~/vocabulary/ObjectType';
import { AbstractCollection } from './AbstractCollection';

export const BimCollection = new AbstractCollection({
  name: 'bimObjects',
  kind: ObjectType.BIM_OBJECT,
  load: 'bimObjects',
  priority: 17,
  parentField: 'parentId',
  parentType: ObjectType.SHEET,
});
