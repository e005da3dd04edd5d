/** Replaces every occurrence of a text, or of each key of a map by its value. */
export function replaceInText(
  text: string,
  search: string | Readonly<Record<string, string>>,
  replacement = '',
): string {
  if (typeof search === 'string') return search ? text.replaceAll(search, () => replacement) : text;
  return Object.entries(search).reduce((result, [key, value]) => replaceInText(result, key, value), text);
}
