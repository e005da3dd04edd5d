import { getByPath, retrieveSchema, type RJSFSchema, type RJSFValidationError, type ValidatorType } from '@rjsf/utils';
import equal from 'fast-deep-equal';
import { type ValidationError, Validator, ValidatorResult } from 'jsonschema';
import { matchesPattern } from './matchesPattern';
import { errorTexts, typeNames, words } from './words';

export type FieldPath = readonly (string | number)[];

/** What is wrong with one value of a form. */
export interface FormError extends RJSFValidationError {
  path: FieldPath;
  /** For an answer that is no option: the answer with the options. */
  choice?: string;
}

const SIGNS: Readonly<Record<string, string>> = {
  minimum: '>=',
  maximum: '<=',
  exclusiveMinimum: '>',
  exclusiveMaximum: '<',
};

// The renderer's usual validator compiles schemas to code, which the page's content policy forbids.
const validator = new Validator();

/** With the fields that the rules among `dependencies` add for this data, as the form shows them. */
export const withAddedFields = (schema: RJSFSchema, data: unknown): RJSFSchema =>
  schema.dependencies ? retrieveSchema({ isValid } as ValidatorType, schema, undefined, data) : schema;

/**
 * The library's own rule reports the field that is there in place of those that it asks for. It also follows the answer
 * to a question that another rule has hidden, and would ask for fields that nobody sees.
 */
validator.attributes.dependencies = (instance, schema, options, context) => {
  const { dependencies = {} } = schema;
  const { properties: shown } = withAddedFields(schema as RJSFSchema, instance);
  const isAnswered = (key: string) => instance?.[key] !== undefined && (!shown || Object.hasOwn(shown, key));
  const present = Object.entries(dependencies).filter(([key]) => isAnswered(key));
  const allOf = present.map(([key, rule]): object => {
    if (typeof rule === 'string' || Array.isArray(rule)) return { required: [rule].flat() };
    // The shapes for other answers would only report that this is not theirs.
    const isGiven = ({ properties }: RJSFSchema) =>
      isValid({ properties: { [key]: properties?.[key] ?? {} } }, instance);
    const { oneOf = [], ...others } = rule as RJSFSchema;
    const given = oneOf.filter((shape) => isGiven(Object(shape)));
    // An answer whose option has been removed has no shape. Its field reports that, unless the answer may stay.
    const { enum: values, oneOf: choices } = Object(shown?.[key]) as RJSFSchema;
    const offered = values ?? choices?.map((choice) => Object(choice).const);
    const isLost =
      !given.length && (Object(schema.properties?.[key]).disabled || offered?.includes(instance[key]) === false);
    return given.length === 1 || isLost ? { allOf: [others, ...given] } : rule;
  });
  return validator.validate(instance, { allOf }, options, context);
};

validator.attributes.pattern = (instance, schema, options, context) => {
  const result = new ValidatorResult(instance, schema, options, context);
  const { pattern } = schema;
  if (typeof instance === 'string' && !matchesPattern(instance, String(pattern))) {
    result.addError({ name: 'pattern', argument: String(pattern), message: 'does not match' });
  }
  return result;
};

const hasText = (keyword: string): keyword is keyof typeof errorTexts => Object.hasOwn(errorTexts, keyword);
const hasName = (type: string): type is keyof typeof typeNames => Object.hasOwn(typeNames, type);

/** Which two items of a list are the same. */
function findTwins(items: readonly unknown[]): { i: number; j: number } {
  const j = items.findIndex((item, index) => items.slice(0, index).some((other) => equal(item, other)));
  return { i: items.findIndex((item) => equal(item, items[j])), j };
}

/** The library does not tell how many items a list may have whose schema allows no further ones. */
const countItems = (schema: ValidationError['schema']): number =>
  [Object(schema).items].flat().filter((item) => item !== false).length;

const isChoice = ({ name }: ValidationError) => ['enum', 'oneOf', 'const'].includes(name);

function getKeyword({ name, instance }: ValidationError): string {
  if (name === 'items') return 'additionalItems';
  // An added row that is still empty.
  return name === 'type' && instance === null ? 'required' : name;
}

function toFormError(error: ValidationError): FormError {
  const { argument, instance, schema } = error;
  const choice = isChoice(error) ? JSON.stringify([instance, Object(schema)[error.name]]) : undefined;
  const keyword = getKeyword(error);
  // What lacks a value reports it, but the message belongs to the missing field.
  const path = error.name === 'required' && argument !== undefined ? [...error.path, String(argument)] : error.path;
  const property = path.map((key) => `.${key}`).join('');
  const params = {
    count: error.name === 'items' ? countItems(error.schema) : argument,
    comparison: SIGNS[keyword],
    format: argument,
    multipleOf: argument,
    pattern: argument,
    type: [argument]
      .flat()
      .map((type) => (hasName(type) ? words.text(`typeName.${type}`) : type))
      .join(` ${words.text('or')} `),
    ...(keyword === 'uniqueItems' && findTwins(instance)),
  };
  const textKey = keyword === 'pattern' && property === '.email' ? 'emailWrongFormat' : keyword;
  const message = hasText(textKey) ? words.text(`error.${textKey}`, params) : words.text('checkErrors');
  return { name: keyword, property, path, choice, params, message, stack: `${property} ${message}` };
}

/** The options of a choice tell its type, and a text field shows a number as well as a text. */
function isOtherType({ name, instance, schema }: ValidationError): boolean {
  if (name !== 'type' || instance === null) return false;
  const { type, enum: values, oneOf } = Object(schema) as RJSFSchema;
  return Boolean(values ?? oneOf) || (type === 'string' && typeof instance === 'number');
}

/** Returns the fields that lead to this place, the outermost first. */
export function findFieldsTo(path: FieldPath, schema: RJSFSchema, data: unknown): RJSFSchema[] {
  let [field, value] = [schema, data];
  return path.map((key) => {
    const { properties, items } = withAddedFields(field, value);
    field = Object(typeof key === 'number' ? items : properties?.[key]);
    value = getByPath(value, key);
    return field;
  });
}

/**
 * Nobody could correct a locked answer, or one in a locked table, whose option the organisation has removed since, and
 * the form could never be saved again.
 */
const isLockedChoice = (error: ValidationError, schema: RJSFSchema, data: unknown) =>
  isChoice(error) && findFieldsTo(error.path, schema, data).some(({ disabled }) => disabled);

export function isValid(schema: RJSFSchema, data: unknown, { definitions }: RJSFSchema = schema): boolean {
  return validator.validate(data, { ...schema, ...(definitions && { definitions }) } as object).valid;
}

export const findErrors = (schema: RJSFSchema, data: unknown): FormError[] =>
  validator
    .validate(data ?? {}, schema as object, { nestedErrors: true })
    // The parts of "allOf" are reported too.
    .errors.filter((error) => error.name !== 'allOf' && !isOtherType(error) && !isLockedChoice(error, schema, data))
    .map(toFormError);
