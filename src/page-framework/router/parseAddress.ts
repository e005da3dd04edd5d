export interface ParsedAddress {
  segments: readonly string[];
  /** The segments before the arguments, in reverse order. */
  main: readonly string[];
  /** The first segment with "=" and all that follow. */
  args: readonly string[];
}

/**
 * What a link may have behind its last id: the end of a sentence, or what a mail program has added. The browser encodes
 * quotes and blanks there.
 */
const BEHIND_ID = /(?<=[\da-f]{24})(?:[?&][^/]*|(?:[.,;:!)\]}'*]|%[\dA-Fa-f]{2})+)$/;

export function parseAddress(address: string): ParsedAddress {
  // Some mail programs change the links in a mail.
  const path = address.replace(/^\//, '').replaceAll(/%3D/gi, '=').replace(BEHIND_ID, '');
  const segments = path.split('/');
  if (segments.at(-1) === '') segments.pop();
  const firstArgument = segments.findIndex((segment) => segment.includes('='));
  const mainCount = firstArgument < 0 ? segments.length : firstArgument;
  return { segments, main: segments.slice(0, mainCount).reverse(), args: segments.slice(mainCount) };
}
