import { toShownText } from '~/kernel/text/toShownText';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import type { DictionaryValue } from '~/entities/dictionary/Dictionary';

/** Dictionaries are filled by other programs, and a name that is no text could not be drawn or searched. */
export const withNames = (values: readonly DictionaryValue[]): DictionaryValue[] =>
  values.filter(isPlainObject).map((value) => ({ ...value, name: toShownText(value.name) }));
