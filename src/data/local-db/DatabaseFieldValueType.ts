/** The kinds of value in a column of the phone's database, under the names that its plugin knows. */
export const DatabaseFieldValueType = {
  /** Lists and records are stored as JSON text in such a column. */
  STRING: 'String',
  INTEGER: 'Integer',
  BOOLEAN: 'Boolean',
  DOUBLE: 'Double',
  FLOAT: 'Float',
  DATE: 'Date',
  DATA: 'Data',
} as const;

export type DatabaseFieldValueType = (typeof DatabaseFieldValueType)[keyof typeof DatabaseFieldValueType];
