/** A text from outside, which may as well be a number. Undefined for anything that cannot be shown as a text. */
export function toShownText(value: unknown): string | undefined {
  if (typeof value === 'number') return String(value);
  return typeof value === 'string' ? value : undefined;
}
