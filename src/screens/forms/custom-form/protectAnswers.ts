import { getByPath, type RJSFSchema } from '@rjsf/utils';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { isEmpty } from './clearEmptyFields';

/** Whether the renderer would take the answer for a wrong one, and put the default in its place or into it. */
const isForeign = ({ enum: options }: RJSFSchema, value: unknown): boolean =>
  isPlainObject(value) || Boolean(options && !isEmpty(value) && !options.includes(value as string));

/**
 * Leaves out defaults that the renderer would lay over answers. In a list it fills the first row from the first row of
 * the default, also when the user has removed that row. An answer that is no option is replaced, although an
 * organisation may have removed the option since.
 */
export function protectAnswers(schema: RJSFSchema, value: unknown): RJSFSchema {
  const { properties, items, default: preset, ...others } = schema;
  if (properties) {
    const changed = Object.entries(properties).flatMap(([key, field]) => {
      const given = protectAnswers(Object(field), getByPath(value, key));
      return given === field ? [] : [[key, given]];
    });
    return changed.length ? { ...schema, properties: { ...properties, ...Object.fromEntries(changed) } } : schema;
  }
  if (Array.isArray(value) && items) {
    const given = value.reduce(protectAnswers, items as RJSFSchema);
    return given === items && preset === undefined ? schema : { ...others, items: given };
  }
  return preset !== undefined && isForeign(schema, value) ? { ...others, ...(items && { items }) } : schema;
}
