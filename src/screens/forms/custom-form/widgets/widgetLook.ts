import type { RJSFSchema } from '@rjsf/utils';

interface Told {
  schema: RJSFSchema;
  rawErrors?: readonly string[];
}

/** What is wrong with a value, else the scheme's remark about it. */
export const getHelperText = ({ schema, rawErrors }: Told): string | undefined =>
  rawErrors?.[0] ?? (schema.helperText as string | undefined);

/** The remark under a field, in the colour of an error if there is one. */
export const remarkOf = (told: Told) => ({ error: Boolean(told.rawErrors?.length), helperText: getHelperText(told) });
