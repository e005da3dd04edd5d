import { ObjectType } from '~/vocabulary/ObjectType';
import { AbstractCollection } from './AbstractCollection';

export const TaskComment = new AbstractCollection({
  name: 'comments',
  kind: ObjectType.COMMENT,
  load: 'comments',
  priority: 3,
  parentField: 'parentId',
  parentType: ObjectType.TASK,
});
