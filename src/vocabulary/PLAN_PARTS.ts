import { ObjectType } from './ObjectType';

/** No right names these types: who may read a plan may read them. */
export const PLAN_PARTS: readonly string[] = [ObjectType.SHEET, ObjectType.SHEET_RELATION, ObjectType.ANNOTATION];
