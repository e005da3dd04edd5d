import type { RJSFSchema, UiSchema } from '@rjsf/utils';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { CUSTOM_JSON_FORM_ITEMS_TYPE, CUSTOM_JSON_FORM_TYPE } from './CUSTOM_JSON_FORM_TYPE';
import { ADDED_KEYS } from './FIELD_TYPES';
import { type FormScheme, getFields, type SchemeField } from './FormScheme';

/** How each type of field is stored and drawn, by the type's name or the dictionary's. */
export interface FieldTypes {
  schemaTypes: Readonly<Record<string, RJSFSchema['type'] | null>>;
  uiEntries: Readonly<Record<string, UiSchema | null>>;
}

export interface ParsedSchema {
  parsedSchema: RJSFSchema;
  parsedUiSchema: UiSchema;
}

const DrawsNothing = () => null;
const REST = '*';

/** The renderer throws for a field that the order leaves out. The rules among `dependencies` may add some. */
function getOrder({ order, properties = {}, dependencies }: FormScheme): string[] | undefined {
  if (!order) return undefined;
  const hasAll = !dependencies && Object.keys(properties).every((key) => order.includes(key));
  const isComplete = hasAll || order.includes(REST);
  return isComplete ? [...order] : [...order, REST];
}

/** A field can be named "$ref", too. Its entry is no text. */
const isReference = (part: unknown): boolean => isPlainObject(part) && typeof part.$ref === 'string';

const hasReference = (part: unknown): boolean =>
  part instanceof Object && (isReference(part) || Object.values(part).some(hasReference));

/** Nobody could fill in a field that is only a reference, since it is never drawn. */
function getRequired({ required, properties = {} }: FormScheme): FormScheme['required'] {
  if (!Array.isArray(required)) return required;
  const isField = (entry: unknown) => isPlainObject(entry) && !isReference(entry);
  return required.filter((key) => !Object.hasOwn(properties, key) || isField(properties[key]));
}

/** References to schemas, and the addresses that these have. The validator fails for an id that is no address. */
const LINKS = new Set(['$ref', '$id', 'id']);

/**
 * Leaves out the keywords without a value, which the validator would take for wrong ones, and options that are none.
 * Rules with a reference go, too: there are no schemas elsewhere, and the renderer would follow one to the whole form
 * without end, which freezes the page.
 */
const onlyGiven = (schema: Readonly<Record<string, unknown>>): RJSFSchema =>
  Object.fromEntries(
    Object.entries(schema)
      .filter(([keyword, value]) => (value ?? null) !== null && !LINKS.has(keyword) && !hasReference(value))
      .map(([keyword, value]) => [keyword, keyword === 'oneOf' ? getOptions(value) : value]),
  );

const getOptions = (options: unknown): { const?: unknown }[] =>
  Array.isArray(options) ? options.filter(isPlainObject) : [];

/** The renderer reads the names of options only from `ui:enumNames`. */
const withNames = (ui: UiSchema | null | undefined, { enumNames }: SchemeField): UiSchema => ({
  ...ui,
  ...(enumNames && { 'ui:enumNames': enumNames }),
});

/** The renderer draws a choice only if it knows the type of the options. */
function getTypeOfOptions({ enum: values, oneOf }: SchemeField): RJSFSchema['type'] {
  const types = new Set((values ?? getOptions(oneOf).map((option) => option.const)).map((value) => typeof value));
  const names = (['string', 'number', 'boolean'] as const).filter((name) => types.has(name));
  return names.length > 1 ? names : (names[0] ?? 'string');
}

/** What a type changes in its fields' entries. */
const ADAPTED: Readonly<Record<string, (field: SchemeField) => RJSFSchema>> = {
  [CUSTOM_JSON_FORM_TYPE.SELECT]: (field) =>
    field.items ? { type: 'array', uniqueItems: true } : { type: getTypeOfOptions(field) },
  // The button switcher writes texts, which would not be found among numbers.
  [CUSTOM_JSON_FORM_TYPE.BUTTON_SWITCHER]: (field) => ({ enum: field.enum?.map(String) }),
};

/** Splits a scheme into what the form renderer takes: the shape of the data, and how each value is drawn. */
export function getParsedSchema(scheme: FormScheme, types: FieldTypes, depth = 0): ParsedSchema {
  const { schemaTypes, uiEntries } = types;
  const properties: Record<string, RJSFSchema> = {};
  const parsedUiSchema: UiSchema = {};
  const order = getOrder(scheme);
  if (order) parsedUiSchema['ui:order'] = order;

  function getItems({ items }: SchemeField): { schema?: RJSFSchema; ui?: UiSchema } {
    if (!items) return {};
    const type = items.type ?? CUSTOM_JSON_FORM_ITEMS_TYPE.TEXT;
    if (type === CUSTOM_JSON_FORM_TYPE.OBJECT) {
      const { parsedSchema, parsedUiSchema: ui } = getParsedSchema(items, types, depth + 1);
      return { schema: parsedSchema, ui };
    }
    const schema = onlyGiven({
      ...items,
      ...ADDED_KEYS[type],
      type: schemaTypes[type] ?? getTypeOfOptions(items),
    });
    // The list has a label, and needs none at each row.
    return { schema, ui: { ...withNames(uiEntries[type], items), 'ui:label': false } };
  }

  for (const [key, field] of getFields(scheme)) {
    const { type = '', hidden, disabled, enumDisabled, items } = field;
    if (hidden) {
      parsedUiSchema[key] =
        type === CUSTOM_JSON_FORM_TYPE.ARRAY ? { 'ui:field': DrawsNothing } : { 'ui:widget': 'hidden' };
      continue;
    }
    if (type === CUSTOM_JSON_FORM_TYPE.OBJECT) {
      const group = getParsedSchema(field, types, depth + 1);
      properties[key] = group.parsedSchema;
      parsedUiSchema[key] = group.parsedUiSchema;
      continue;
    }
    const isDictionary = type === CUSTOM_JSON_FORM_TYPE.DICTIONARY;
    const name = isDictionary ? (field.dictionaryName ?? '') : type;
    const uiEntry = uiEntries[name];
    if (isDictionary && !uiEntry) continue;
    const { schema: itemSchema, ui: itemUi } = getItems(field);
    const disabledOptions = items?.enumDisabled ?? enumDisabled;
    const ui: UiSchema = {
      ...withNames(uiEntry, field),
      ...(itemUi && { items: itemUi }),
      ...(disabledOptions && { 'ui:enumDisabled': disabledOptions }),
      ...(disabled && { 'ui:disabled': true }),
    };
    if (Object.keys(ui).length) parsedUiSchema[key] = ui;
    properties[key] = onlyGiven({
      ...field,
      ...ADDED_KEYS[name],
      type: isDictionary ? 'array' : schemaTypes[name],
      items: itemSchema,
      ...ADAPTED[type]?.(field),
    });
  }

  const { title, dependencies } = scheme;
  const parsedSchema = onlyGiven({
    type: 'object',
    title: depth ? title : undefined,
    required: getRequired(scheme),
    dependencies,
    depth,
    properties,
  });
  return { parsedSchema, parsedUiSchema };
}
