import type { RJSFSchema } from '@rjsf/utils';
import { toNumberText } from '~/kernel/text/toNumberText';
import { DateText } from '~/components/pickers/DateText';
import { isEmpty } from './clearEmptyFields';
import { isValid, withAddedFields } from './findErrors';

type Values = Readonly<Record<string, unknown>>;

const DATE = /^(?:\d{4}-\d\d-\d\d|\d\d?\.\d\d?\.\d{4})(?!\d)/;

/** Only the options: a number among them fits, whatever type the schema names. */
const getChoice = ({ enum: values, oneOf }: RJSFSchema) => (values ? { enum: values } : oneOf && { oneOf });

/**
 * The data as the user sees it: an emptied value is missing, while a group is there even if nothing in it is filled in,
 * so that its own required fields count.
 */
export function getEntered(value: unknown, schema: RJSFSchema): unknown {
  const { type, properties, items, uniqueItems } = withAddedFields(schema, value);
  if (properties) {
    const schemas = properties as Readonly<Record<string, RJSFSchema>>;
    const values = (value ?? {}) as Values;
    const entries = Object.keys({ ...schemas, ...values }).map((key) => [
      key,
      getEntered(Object.hasOwn(values, key) ? values[key] : undefined, schemas[key] ?? {}),
    ]);
    return Object.fromEntries(entries.filter(([, entry]) => entry !== undefined));
  }
  if (isEmpty(value)) return undefined;
  if (type === 'number' && typeof value === 'string' && !getChoice(schema)) {
    // It was a text field once. Now it shows the date or the number.
    const number = Number(DATE.test(value) ? DateText.toDate(value)?.getTime() : toNumberText(value) || NaN);
    return Number.isNaN(number) ? value : number;
  }
  if (!Array.isArray(value) || !items) return value;
  const choice = uniqueItems && getChoice(items as RJSFSchema);
  if (choice) {
    // The user neither sees nor can take back a chosen option that the organisation has removed since.
    const chosen = value.filter((item) => isValid(choice, item));
    return chosen.length ? chosen : undefined;
  }
  const shape = items as RJSFSchema;
  const untouched = shape.type === 'boolean' && !getChoice(shape) ? false : null;
  return value.map((item) => getEntered(item, shape) ?? untouched);
}
