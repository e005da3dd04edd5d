import { isPlainObject } from '~/kernel/values/objects/isPlainObject';

/** The fields of a form, or of a group in it, as an organisation defines them on the platform server. */
export interface FormScheme {
  title?: string;
  properties?: Readonly<Record<string, SchemeField>>;
  required?: readonly string[];
  dependencies?: object;
  order?: readonly string[];
}

/** A field's entry. Its JSON schema keywords, such as `minLength`, are passed on unchanged. */
export interface SchemeField extends FormScheme {
  /** One of `CUSTOM_JSON_FORM_TYPE`, or the name of a registered field. */
  type?: string;
  hidden?: boolean;
  disabled?: boolean;
  /** Options that are shown but cannot be chosen. */
  enumDisabled?: (string | number | boolean)[];
  enum?: readonly unknown[];
  enumNames?: string[];
  oneOf?: readonly { const?: unknown }[];
  items?: SchemeField;
  dictionaryName?: string;
  [keyword: string]: unknown;
}

/** Without what is no field: schemes are also written by hand. */
export const getFields = ({ properties }: FormScheme): [key: string, field: SchemeField][] =>
  Object.entries(properties ?? {}).filter(([, field]) => isPlainObject(field));
