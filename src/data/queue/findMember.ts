/** A group of fields in the scheme of a form. */
interface Group<Field> {
  properties?: Readonly<Record<string, Field>>;
  /** What is shown once a field has an answer: names of required fields, or further groups, perhaps one for each answer. */
  dependencies?: Readonly<Record<string, unknown>>;
}

/** Returns a field of the group, also one that is only shown after an answer. */
export function findMember<Field extends Group<Field>>(
  group: Group<Field> | undefined,
  name: string,
): Field | undefined {
  const { properties, dependencies } = group ?? {};
  const rules = Object.values(dependencies ?? {}).map((rule) => Object(rule) as Group<Field> & { oneOf?: unknown });
  const shapes = rules.flatMap((rule) => [rule, ...[rule.oneOf].flat().map((shape) => Object(shape) as Group<Field>)]);
  return properties?.[name] ?? shapes.map((shape) => findMember(shape, name)).find(Boolean);
}
