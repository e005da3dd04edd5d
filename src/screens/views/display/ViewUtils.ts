import type { ViewFilterDefinition } from '~/entities/view/ViewFilterDefinition';
import { getOrCreate } from '~/kernel/values/getOrCreate';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { transformObjectByFields } from '~/kernel/values/objects/transformObjectByFields';

/** A filter that is in effect. */
export type ViewFilterEntry = Pick<ViewFilterDefinition, 'params' | 'fields' | 'inSidebar'>;

type Values = Record<string, unknown>;

/** Where the value is a list of chosen items, the server gets only the fields that it asks for, by default the ids. */
function toSentValue(value: unknown, fields: readonly string[] | undefined): unknown {
  if (!Array.isArray(value) || !isPlainObject(value[0])) return value;
  return (value as Values[]).map((item) => (fields ? transformObjectByFields(item, fields) : item.id));
}

/** Paths may come from a hook. Only the record's own keys are followed, so none leads to a prototype. */
function setAt(record: Values, path: string, value: unknown): void {
  const keys = path.split('.');
  const last = keys.pop()!;
  const place = keys.reduce((parent, key) => {
    const next = getOrCreate<unknown>(parent, key, {});
    return isPlainObject(next) ? next : (parent[key] = {});
  }, record);
  place[last] = value;
}

export const ViewUtils = {
  /** Joins the filters into one object for the server: `{ 'data.status': [a] }` becomes `{ data: { status: [a] } }`. */
  toFilterParam(entries: readonly ViewFilterEntry[]): Values {
    const filters: Values = {};
    for (const { params, fields } of entries) {
      for (const [path, value] of Object.entries(params)) setAt(filters, path, toSentValue(value, fields));
    }
    return filters;
  },

  toViewFilters: (values: Readonly<Values> = {}): ViewFilterEntry[] =>
    Object.entries(values).map(([key, value]) => ({ params: { [key]: value } })),

  toViewFiltersParentId: (parentId: string | null): ViewFilterEntry[] => ViewUtils.toViewFilters({ parentId }),
};
