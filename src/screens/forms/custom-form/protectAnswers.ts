import { getByPath, type RJSFSchema } from '@rjsf/utils';
import { isEmpty } from './clearEmptyFields';

/**
 * The renderer replaces an answer that is none of the options by the default of its field. An organisation may have removed the option since
 * the form was filled in, so the default is left out where there is such an answer.
 */
export function protectAnswers(schema: RJSFSchema, value: unknown): RJSFSchema {
  const { properties, items, enum: options, default: preset, ...others } = schema;
  if (properties) {
    const changed = Object.entries(properties).flatMap(([key, field]) => {
      const given = protectAnswers(Object(field), getByPath(value, key));
      return given === field ? [] : [[key, given]];
    });
    return changed.length ? { ...schema, properties: { ...properties, ...Object.fromEntries(changed) } } : schema;
  }
  if (items && Array.isArray(value)) {
    const given = value.reduce(protectAnswers, items as RJSFSchema);
    return given === items ? schema : { ...schema, items: given };
  }
  const isLost = options && preset !== undefined && !isEmpty(value) && !options.includes(value as string);
  return isLost ? { ...others, enum: options } : schema;
}
