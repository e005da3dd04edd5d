/** Where a value is kept: lists and records are JSON text in the phone's database. */
export type FieldKind = 'text' | 'time' | 'flag' | 'integer' | 'double' | 'list' | 'record';

/**
 * One field of an entity type. The list of these gives the mapping between records and entities, the columns of the
 * phone's table (in the order of the list) and how values of server events are read.
 */
export interface Field<Value = unknown> {
  kind: FieldKind;
  /** Without it the field is in both. */
  only?: 'entity' | 'column';
  isKey?: true;
  isRequired?: true;
  /** Never set; it only carries the value's type for the compiler. */
  value?: Value;
}

export type Fields = Readonly<Record<string, Field>>;

/** The fields as an entity has them. */
export type FieldValues<F extends Fields> = {
  -readonly [Name in keyof F as F[Name] extends { only: 'column' } ? never : Name]?: Exclude<
    F[Name]['value'],
    undefined
  >;
};

export const text: Field<string> = { kind: 'text' };
/** Milliseconds. */
export const time: Field<number> = { kind: 'time' };
export const flag: Field<boolean> = { kind: 'flag' };
export const integer: Field<number> = { kind: 'integer' };
export const double: Field<number> = { kind: 'double' };
export const list = <Item = string>(): Field<NoInfer<Item>[]> => ({ kind: 'list' });
export const record = <Value = Record<string, unknown>>(): Field<NoInfer<Value>> => ({ kind: 'record' });

export const entityOnly = <F extends Field>(field: F) => ({ ...field, only: 'entity' as const });
export const columnOnly = <F extends Field>(field: F) => ({ ...field, only: 'column' as const });
export const required = <F extends Field>(field: F) => ({ ...field, isRequired: true as const });

export const key = { ...required(text), isKey: true as const };
