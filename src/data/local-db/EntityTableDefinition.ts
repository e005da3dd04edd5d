import type { Field, FieldKind, Fields } from '../core/entity/fields';
import { DatabaseFieldType } from './DatabaseFieldType';
import { DatabaseFieldValueType } from './DatabaseFieldValueType';
import { DatabaseUtils } from './DatabaseUtils';
import { FieldAttributes } from './FieldAttributes';
import type { TableDefinition } from './TableDefinition';
import type { TableField } from './TableField';

const { STRING, INTEGER, BOOLEAN, DOUBLE } = DatabaseFieldValueType;
const { INDEXED, REQUIRED, PRIMARY_KEY } = FieldAttributes;

const VALUE_TYPES: Readonly<Record<Exclude<FieldKind, 'time'>, DatabaseFieldValueType>> = {
  text: STRING,
  flag: BOOLEAN,
  integer: INTEGER,
  double: DOUBLE,
  list: STRING,
  record: STRING,
};

function attributesOf({ isKey, isRequired }: Field): readonly FieldAttributes[] {
  if (isKey) return [INDEXED, REQUIRED, PRIMARY_KEY];
  return isRequired ? [REQUIRED] : [];
}

/** The table of a type of entity, made from the fields of its class. */
export class EntityTableDefinition implements TableDefinition {
  private readonly columns: readonly [name: string, field: Field][];

  constructor(
    private readonly name: string,
    fields: Fields,
  ) {
    this.columns = Object.entries(fields).filter(([, { only }]) => only !== 'entity');
  }

  getName(): string {
    return this.name;
  }

  getFields(): TableField[] {
    return this.columns.map(([name, field]) => ({
      name,
      valueType: field.kind === 'time' ? DatabaseUtils.getTimestampFieldValueType() : VALUE_TYPES[field.kind],
      type: DatabaseFieldType.FIELD,
      attributes: attributesOf(field),
    }));
  }

  getEmbeddedFields(): readonly string[] | null {
    const names = this.columns.filter(([, { kind }]) => kind === 'list' || kind === 'record').map(([name]) => name);
    return names.length ? names : null;
  }
}
