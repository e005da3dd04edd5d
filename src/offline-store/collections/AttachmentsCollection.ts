import { ObjectType } from '~/vocabulary/ObjectType';
import { AbstractCollection } from './AbstractCollection';

export const AttachmentsCollection = new AbstractCollection({
  name: 'attachments',
  kind: ObjectType.ATTACHMENT,
  load: 'attachments',
  priority: 4,
  parentField: 'parentId',
  parentType: [ObjectType.TASK, ObjectType.PROJECT],
});
