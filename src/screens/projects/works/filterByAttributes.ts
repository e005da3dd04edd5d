import type { Project, ProjectAttribute } from '~/entities/project/Project';

/** The values of the enabled filters, by key. An array matches if any of its values does. */
export type AttributeFilters = Readonly<Record<string, unknown>>;

const ATTRIBUTES: Readonly<Record<string, keyof ProjectAttribute>> = {
  attrName: 'name',
  attrStatus: 'status',
  attrContract: 'contract',
};

const normalize = (text: unknown) => (typeof text === 'string' ? text.toLowerCase() : '');

/** An empty value matches the projects that lack the attribute. */
function matches(wanted: unknown, actual?: string): boolean {
  const values = Array.isArray(wanted) && wanted.length ? wanted : [wanted];
  return values.some((value) => normalize(value) === normalize(actual));
}

export const filterByAttributes = <Item extends Pick<Project, 'attributes'>>(
  items: readonly Item[],
  filters: AttributeFilters = {},
): Item[] =>
  items.filter(({ attributes }) =>
    Object.entries(filters).every(([key, wanted]) => matches(wanted, attributes?.[ATTRIBUTES[key]!])),
  );
