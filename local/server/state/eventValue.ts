/** In a text field the app decodes only what begins like a JSON string, and `null`. */
const DECODED_BY_APP = /^\s*("|null\s*$)/;

/** Encodes the value of a change. Texts are sent bare, as the real servers do, unless the app would misread them. */
export function eventValue(value: unknown): string {
  return typeof value === 'string' && !DECODED_BY_APP.test(value) ? value : JSON.stringify(value);
}
