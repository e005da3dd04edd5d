import type { EnumOptionsType, RJSFSchema } from '@rjsf/utils';

/** The answer, if its option has been removed. Without it, the choice would look as if nobody had answered. */
export function findRemoved(answer: unknown, options: readonly string[]): EnumOptionsType[] {
  const label = typeof answer === 'string' || typeof answer === 'number' ? String(answer) : '';
  return label && !options.includes(label) ? [{ value: answer, label }] : [];
}

interface Told {
  schema: RJSFSchema;
  rawErrors?: readonly string[];
}

/** What is wrong with a value, else the scheme's remark about it. */
export const getHelperText = ({ schema, rawErrors }: Told): string | undefined =>
  rawErrors?.[0] ?? (schema.helperText as string | undefined);

/** The remark under a field, in the colour of an error if there is one. */
export const remarkOf = (told: Told) => ({ error: Boolean(told.rawErrors?.length), helperText: getHelperText(told) });
