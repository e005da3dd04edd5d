import isEqual from 'fast-deep-equal';

/** A group of fields in the scheme of a form. */
interface Group<Field> {
  properties?: Readonly<Record<string, Field>>;
  /** What is shown once a field has an answer: names of required fields, or further groups, perhaps one for each answer. */
  dependencies?: Readonly<Record<string, unknown>>;
}

/** Returns the fields of this name. There may be several, such as a table that has other rows after each answer to another question. */
export function findMembers<Field extends Group<Field>>(group: Group<Field> | undefined, name: string): Field[] {
  const { properties, dependencies } = group ?? {};
  const own = properties?.[name];
  if (own) return [own];
  const rules = Object.values(dependencies ?? {}).map((rule) => Object(rule) as Group<Field> & { oneOf?: unknown });
  const shapes = rules.flatMap((rule) => [rule, ...[rule.oneOf].flat().map((shape) => Object(shape) as Group<Field>)]);
  return shapes.flatMap((shape) => findMembers(shape, name));
}

/** Returns undefined if it depends on an answer which field of this name is shown: their defaults may differ. */
export function findOnlyMember<Field extends Group<Field>>(group: Field | undefined, name: string): Field | undefined {
  const [field, ...others] = findMembers(group, name);
  return others.every((other) => isEqual(other, field)) ? field : undefined;
}
