import type { DatabaseQuery, DatabaseReadQuery, DatabaseRow, QueryElement } from '~/kernel/bridge/PhoneBridge';
import { readText } from '../core/entity/readText';
import type { ReadOptions } from '../core/ReadOptions';
import type { Specification } from '../core/specification/Specification';
import { SpecificationUtils } from '../core/specification/SpecificationUtils';
import { RealmUtils } from './RealmUtils';
import type { SchemeStorage } from './SchemeStorage';
import { toColumnValue } from './toColumnValue';

/** The columns that hold JSON text, by table. */
export type EmbeddedFields = Map<string, readonly string[]>;

/** Builds the requests to the phone's database. */
export class RealmQueryDataPerformer {
  constructor(
    private readonly schemes: SchemeStorage,
    private readonly embedded: EmbeddedFields,
  ) {}

  getQuery(specification: Specification): QueryElement[] {
    return SpecificationUtils.extractParamsFromSpecification(specification)
      .filter(({ operator }) => operator)
      .map(({ operator, fieldName, value }) => ({ operator: operator!, property: fieldName, value }));
  }

  getReadQuery(type: string, specification: Specification, options: ReadOptions = {}): DatabaseReadQuery {
    const { limit, offset } = options.pagination ?? {};
    const sorts = [options.sort ?? []].flat();
    return {
      type,
      query: this.getQuery(specification),
      ...((limit || offset) && { pagination: { ...(limit && { limit }), ...(offset !== undefined && { offset }) } }),
      ...(sorts.length && { sort: sorts.map(({ field, order }) => ({ property: field, sort: order })) }),
    };
  }

  getCreateQuery(type: string, rows: readonly DatabaseRow[]): { type: string; objects: DatabaseRow[] } {
    return { type, objects: rows.map((row) => this.fit(type, row)) };
  }

  getUpdateQuery(
    type: string,
    specification: Specification,
    data: DatabaseRow,
  ): DatabaseQuery & { data: { fieldName: string; newValue: unknown }[] } {
    const values = Object.entries(this.fit(type, data)).filter(([name]) => name !== 'id');
    return {
      type,
      query: this.getQuery(specification),
      data: values.map(([fieldName, newValue]) => ({ fieldName, newValue })),
    };
  }

  /** Returns a copy whose numbers and flags are what the columns take. */
  adapt(type: string, row: DatabaseRow): DatabaseRow {
    const adapted = { ...row };
    for (const [name, valueType] of this.schemes.getOtherFields(type)) {
      if (name in row) adapted[name] = toColumnValue(row[name], valueType);
    }
    return adapted;
  }

  getBlankRow(type: string): DatabaseRow {
    return Object.fromEntries([...this.schemes.getFields(type)].map((name) => [name, null]));
  }

  /** The columns that the row empties, although the plugin takes no null for them. */
  getEmptied(type: string, row: DatabaseRow): string[] {
    const [columns, texts] = [this.schemes.getFields(type), this.schemes.getStringFields(type)];
    return Object.keys(row).filter((name) => row[name] === null && columns.has(name) && !texts.has(name));
  }

  /** Copies the row: its caller announces it to the screens, which have to see that a value was emptied. */
  private fit(type: string, row: DatabaseRow): DatabaseRow {
    const texts = this.schemes.getStringFields(type);
    const converted = RealmUtils.convertValueToRelatedField(
      RealmUtils.convertValueToEmbeddedField(row, this.embedded.get(type) ?? []),
      this.schemes.getLinks(type),
    );
    const fitted: DatabaseRow = {};
    for (const [name, value] of Object.entries(converted)) {
      if (value === undefined) continue;
      if (texts.has(name)) fitted[name] = readText(value) ?? '';
      else if (value !== null) fitted[name] = value;
    }
    return fitted;
  }
}
