import { AnnotationEvents } from '~/vocabulary/events/entities/AnnotationEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { pickFields } from '../records/pickFields';
import type { StoreItem } from '../storage/StoreItem';
import { withParent } from '../storage/withParent';
import { AncestryHelper } from '../store/AncestryHelper';
import { PlanPartsCollection } from './PlanPartsCollection';

export interface OlderAnnotation extends StoreItem {
  planId?: string;
  content: Readonly<Record<string, unknown>>;
}

const FIELDS = ['type', 'createdDate', 'owner', 'parentId', 'parentType', 'ancestry'];
const CONTENT = ['id', 'type', 'font', 'name', 'points', 'position', 'styles', 'text'];

const createStructure = (record: StoreItem): OlderAnnotation => ({
  ...pickFields(withParent(record), FIELDS),
  id: record.id,
  planId: (record.planId as string | undefined) ?? AncestryHelper.getFirstByType(record.ancestry, ObjectType.PLAN),
  content: pickFields(record.content ?? {}, CONTENT),
});

export const AnnotationCollection = new PlanPartsCollection(
  {
    name: 'annotations',
    kind: ObjectType.ANNOTATION,
    load: 'annotations',
    priority: 16,
    createStructure,
    ...AnnotationEvents,
  },
  ({ planId }) => planId,
);
