import { SheetEvents } from '~/vocabulary/events/entities/SheetEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { pickFields } from '../records/pickFields';
import type { StoreItem } from '../storage/StoreItem';
import { withParent } from '../storage/withParent';
import { PlanPartsCollection } from './PlanPartsCollection';

const FIELDS = [
  ...['name', 'type', 'createdDate', 'owner', 'parentId', 'parentType', 'ancestry', 'position', 'size', 'status'],
  ...['version', 'sheetIdForVersion', 'urlConverted', 'archiveInitiator', 'archivedDate'],
];

const createStructure = (record: StoreItem): StoreItem => ({
  ...pickFields(withParent(record), FIELDS),
  id: record.id,
  options: record.options ?? {},
  isRemoved: false,
});

export class SheetsCollectionClass extends PlanPartsCollection {
  constructor() {
    super(
      { name: 'sheets', kind: ObjectType.SHEET, load: 'sheets', priority: 18, createStructure, ...SheetEvents },
      ({ parentId }) => parentId,
    );
  }

  /** The record may hold no more than the id and what has changed. */
  pushNewItemWithEv(record: StoreItem): void {
    this.pushNewItem(record);
    this.trigUpdated({ [record.id]: true });
  }
}

export const SheetCollection = new SheetsCollectionClass();
