import { RelationEvents } from '~/vocabulary/events/entities/RelationEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { pickFields } from '../records/pickFields';
import type { StoreItem } from '../storage/StoreItem';
import { withParent } from '../storage/withParent';
import { AncestryHelper } from '../store/AncestryHelper';
import { PlanPartsCollection } from './PlanPartsCollection';

/** A region of a general sheet that opens another sheet. */
export interface OlderRelation extends StoreItem {
  genSheetId?: string;
  subSheetId?: string;
  planId?: string;
}

const FIELDS = ['type', 'createdDate', 'parentId', 'parentType', 'ancestry', 'genSheetId', 'subSheetId', 'anchor'];

const createStructure = (record: StoreItem): OlderRelation => ({
  ...pickFields(withParent(record), FIELDS),
  id: record.id,
  planId: AncestryHelper.getFirstByType(record.ancestry, ObjectType.PLAN),
});

export class SheetRelationsCollectionClass extends PlanPartsCollection<OlderRelation> {
  constructor() {
    super(
      {
        name: 'sheet-relations',
        kind: ObjectType.SHEET_RELATION,
        load: 'sheetRelations',
        priority: 13,
        createStructure,
        ...RelationEvents,
      },
      ({ planId }) => planId,
    );
  }

  getItemsByPredicate(accepts: (relation: OlderRelation) => unknown): OlderRelation[] {
    return [...this.items].filter(accepts);
  }

  /** The relations placed on this general sheet. */
  getSheetRelations(sheetId: string): OlderRelation[] {
    return this.getItemsByPredicate(({ genSheetId }) => genSheetId === sheetId);
  }

  /** Includes the relations of other plans that open a general sheet of the removed plan. */
  protected override findLost(): OlderRelation[] {
    const lost = super.findLost();
    if (!lost.length) return lost;
    const sheets = new Set(lost.map(({ genSheetId }) => genSheetId));
    return [...lost, ...this.getItemsByPredicate(({ subSheetId }) => subSheetId && sheets.has(subSheetId))];
  }
}

export const SheetRelationsCollection = new SheetRelationsCollectionClass();
