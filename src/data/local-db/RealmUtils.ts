import type { DatabaseRow, QueryElement } from '~/kernel/bridge/PhoneBridge';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { Operators } from '../core/specification/Operators';

const { BEGIN_GROUP, CONTAINS, END_GROUP, OR, STARTS_WITH } = Operators;

/** A column that refers to a row of another table. */
export interface LinkColumn {
  field: string;
  relatedTable: string;
}

const token = ({ type }: { type: string | null }): QueryElement => ({ operator: type! });

function anyAncestry({ type }: { type: string | null }, values: readonly string[]): QueryElement[] {
  const conditions = values.map((value) => ({ operator: type!, property: 'ancestry', value }));
  if (conditions.length < 2) return conditions;
  const alternatives = conditions.flatMap((condition) => [token(OR), condition]);
  return [token(BEGIN_GROUP), ...alternatives.slice(1), token(END_GROUP)];
}

/** How the phone's database stores what its columns cannot hold, and how it is asked for places in the tree. */
export const RealmUtils = {
  /** JSON text; the plugin takes an unescaped quote for the end of the value. */
  escapeQuotes: (value: unknown): string => JSON.stringify(value).replaceAll('"', '\\"'),

  unescapeQuotes: (text: string): string => text.replaceAll('\\"', '"'),

  /** Returns a copy of the row in which lists and records are text. */
  convertValueToEmbeddedField(row: DatabaseRow, columns: readonly string[]): DatabaseRow {
    const copy = { ...row };
    for (const name of columns) if (copy[name]) copy[name] = RealmUtils.escapeQuotes(copy[name]);
    return copy;
  },

  convertValueToRelatedField(row: DatabaseRow, links: readonly LinkColumn[]): DatabaseRow {
    const copy = { ...row };
    for (const { field, relatedTable } of links) {
      if (copy[field]) copy[field] = { type: relatedTable, object: copy[field] };
    }
    return copy;
  },

  /** The plugin returns the linked row as a list. */
  restoreRelatedValue(row: DatabaseRow, links: readonly LinkColumn[]): void {
    for (const { field } of links) {
      const linked = row[field];
      if (Array.isArray(linked) && linked.length) row[field] = linked[0] as unknown;
    }
  },

  /** Selects what lies below any of the paths, at any depth. */
  createQueryStartWithAnyAncestry: (paths: readonly string[]) => anyAncestry(STARTS_WITH, paths),

  /** Selects what lies below any of the items, wherever they are. */
  createQueryBelowAny: (type: string, ids: readonly string[]) =>
    anyAncestry(
      CONTAINS,
      ids.map((id) => PathUtils.getEntityPath({ id, type })),
    ),
};
