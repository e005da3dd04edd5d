import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { record, text } from '~/data/core/entity/fields';
import { ObjectType } from '~/vocabulary/ObjectType';

/** The edges of an area, as fractions of the sheet's size. */
export interface RelationAnchor {
  top: number;
  bottom: number;
  right: number;
  left: number;
}

/** Places a sheet of another plan on a sheet of a general plan. */
export class SheetRelation extends entityClass(ObjectType.SHEET_RELATION, Entity, {
  subSheetId: text,
  genSheetId: text,
  anchor: record<RelationAnchor>(),
}) {}
