import type { DatabaseRow } from '~/kernel/bridge/PhoneBridge';
import { DatabaseFieldType } from './DatabaseFieldType';
import { DatabaseFieldValueType } from './DatabaseFieldValueType';
import { DatabaseUtils } from './DatabaseUtils';
import { FieldAttributes } from './FieldAttributes';
import type { TableField } from './TableField';

const { STRING, INTEGER, DOUBLE } = DatabaseFieldValueType;
const { INDEXED, REQUIRED, PRIMARY_KEY } = FieldAttributes;

const column = (name: string, valueType: DatabaseFieldValueType, ...attributes: FieldAttributes[]): TableField => ({
  name,
  valueType,
  type: DatabaseFieldType.FIELD,
  attributes,
});

/** A table for the check at the start only. */
export const TestTable = {
  tableName: '__TEST_TABLE__',
  get fields(): TableField[] {
    return [
      column('id', STRING, INDEXED, REQUIRED, PRIMARY_KEY),
      column('string', STRING),
      column('number', INTEGER),
      column('float', DOUBLE),
      column('array', STRING),
      column('arrayNumber', STRING),
      column('timestampNumber', DatabaseUtils.getTimestampFieldValueType()),
    ];
  },
};

export const TestTableEmbeddedFields = ['array', 'arrayNumber'];

type TestRow = DatabaseRow & { id: string };

const [EARLIER, LATER] = [1615370340321, 1667479401232];

/** The unknown fields prove that the plugin ignores what is not a column. */
export const InitTestValues: readonly TestRow[] = [
  {
    id: '__01',
    string: 'test_string01',
    number: 100,
    float: 1.12,
    array: ['123'],
    arrayNumber: [123],
    timestampNumber: EARLIER,
    unknownField: 'sjndakjsn',
  },
  {
    id: '__02',
    string: 'test_string02',
    number: 102,
    float: 1.12,
    array: ['123', '124'],
    arrayNumber: [123, 124],
    timestampNumber: LATER,
  },
];

export const UpdatedTestValues: readonly TestRow[] = [
  {
    id: '__02',
    string: 'test_string021_updated',
    number: 1021,
    float: 1.121,
    array: ['102', '102', '102'],
    arrayNumber: [102, 102, 102],
    timestampNumber: EARLIER,
  },
  {
    id: '__03',
    string: 'test_string03',
    number: 103,
    float: 1.13,
    array: ['103', '103'],
    arrayNumber: [103, 103],
    timestampNumber: LATER,
  },
];

export const PartialTestValues: readonly TestRow[] = [
  { id: '__02', string: 'test_string021_partial_updated', unknown: 'sjndakjsn' },
];
