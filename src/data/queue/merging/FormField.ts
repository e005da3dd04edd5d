import isEqual from 'fast-deep-equal';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';

/**
 * A field in the scheme of a form, or a group of fields. Organisations write their forms by hand, and any keyword may
 * be null.
 */
export interface FormField {
  title?: string;
  type?: string;
  default?: unknown;
  /** As a rule, a script enters it. */
  disabled?: boolean;
  hidden?: boolean;
  /** Several users or values of a dictionary can be chosen. */
  multiple?: boolean;
  properties?: Readonly<Record<string, FormField | null>> | null;
  /**
   * What is shown once a field has an answer: names of required fields, or further groups, perhaps one for each answer.
   */
  dependencies?: Readonly<Record<string, unknown>>;
  /** The rows of a list. */
  items?: FormField | null;
  oneOf?: readonly { const: unknown; title?: string }[];
  enum?: readonly unknown[];
}

const TYPED = ['text', 'textarea', 'string', 'number', 'integer', 'email'];

/** Whether people type the answer. One that they choose may be stored as an id. */
export const isTypedField = ({ type = '', oneOf, enum: values }: FormField): boolean =>
  TYPED.includes(type) && !oneOf && !values;

/**
 * Returns the fields of this name. There may be several, such as a table that has other rows after each answer to
 * another question.
 */
export function findMembers(group: FormField | undefined, name: string): FormField[] {
  const { properties, dependencies } = group ?? {};
  const own = properties?.[name];
  if (own) return [own];
  const rules = Object.values(dependencies ?? {}).map((rule) => Object(rule) as FormField);
  const shapes = rules.flatMap((rule) => [rule, ...[rule.oneOf].flat().map((shape) => Object(shape) as FormField)]);
  return shapes.flatMap((shape) => findMembers(shape, name));
}

/** Returns undefined if it depends on an answer which field of this name is shown: their defaults may differ. */
export function findOnlyMember(group: FormField | undefined, name: string): FormField | undefined {
  const [field, ...others] = findMembers(group, name);
  return others.every((other) => isEqual(other, field)) ? field : undefined;
}

/** Whether several users or values of a dictionary can be chosen at the path, such as "data/crew". */
export const isMultiple = (scheme: FormField | undefined, path: string): boolean =>
  Boolean(path.split('/').slice(1).reduce(findOnlyMember, scheme)?.multiple);

/** What the form itself puts into an empty field, and adds to its prepared rows. */
export function getPreset(field?: FormField | null, given = field?.default): unknown {
  const { properties, items } = field ?? {};
  if (Array.isArray(given)) return given.map((row) => getPreset(items, row));
  const members = given ?? {};
  if (!properties || !isPlainObject(members)) return given;
  const presets = Object.entries(properties).map(([name, member]) => [name, getPreset(member, members[name])]);
  return { ...members, ...Object.fromEntries(presets.filter(([, value]) => value !== undefined)) };
}
