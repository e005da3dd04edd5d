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
  enumNames?: readonly string[];
  /** The points of a checklist, and what can be answered to each. */
  groups?: readonly { id: string; items?: readonly { id: string; name?: string }[] }[];
  variants?: readonly { id: unknown; name: string }[];
}

const TYPED = ['text', 'textarea', 'string', 'number', 'integer', 'email'];

/** Whether people type the answer. One that they choose may be stored as an id. */
export const isTypedField = ({ type = '', oneOf, enum: values }: FormField): boolean =>
  TYPED.includes(type) && !oneOf && !values;

/** Returns what people have read or typed, but no id. */
export function toShownAnswer(field: FormField, answer: unknown): unknown {
  const { oneOf, variants, enum: values, enumNames } = field;
  const option = oneOf?.find((each) => each.const === answer)?.title ?? variants?.find(({ id }) => id === answer)?.name;
  if (values) return enumNames?.[values.indexOf(answer)] ?? answer;
  return option ?? (isTypedField(field) ? answer : '');
}

/** Returns a point of a checklist as a field of its own. */
export function findPoint({ groups, ...field }: FormField, name?: string): FormField | undefined {
  const points = groups?.flatMap(({ id, items = [] }) => items.map((item) => [`${id}.${item.id}`, item.name]));
  const point = points?.find(([id]) => id === name);
  return point && { ...field, title: point[1] ?? field.title };
}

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
