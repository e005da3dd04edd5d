import type { RJSFSchema } from '@rjsf/utils';
import { isEmpty } from './clearEmptyFields';

type Values = Readonly<Record<string, unknown>>;

const getOptions = ({ enum: values, oneOf }: RJSFSchema) => values ?? oneOf?.map((option) => Object(option).const);

/**
 * The data as the user sees it: an emptied value is missing, while a group is there even if nothing in it is filled in, so that its own
 * required fields count.
 */
export function getEntered(value: unknown, { properties, items, uniqueItems }: RJSFSchema): unknown {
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
  if (!Array.isArray(value) || !items) return value;
  const options = uniqueItems && getOptions(items as RJSFSchema);
  if (options) {
    // The user neither sees nor can take back a chosen option that the organisation has removed since.
    const chosen = value.filter((item) => options.includes(item));
    return chosen.length ? chosen : undefined;
  }
  return value.map((item) => getEntered(item, items as RJSFSchema) ?? null);
}
