import type { DatabaseFieldType } from './DatabaseFieldType';
import type { DatabaseFieldValueType } from './DatabaseFieldValueType';
import type { FieldAttributes } from './FieldAttributes';

/** A column of the phone's database. */
export interface TableField {
  name: string;
  /** For a link, the name of the other table. */
  valueType: DatabaseFieldValueType | (string & {});
  type: DatabaseFieldType;
  attributes: readonly FieldAttributes[];
}
