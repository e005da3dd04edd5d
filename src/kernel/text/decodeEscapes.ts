/** Decodes percent escapes; a text with a malformed one is left as it stands. */
export function decodeEscapes(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
