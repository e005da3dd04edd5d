export interface ParsedAddress {
  segments: readonly string[];
  /** The segments before the arguments, in reverse order. */
  main: readonly string[];
  /** The first segment with "=" and all that follow. */
  args: readonly string[];
}

export function parseAddress(address: string): ParsedAddress {
  // Some mail programs change the links in a mail.
  const segments = address.replace(/^\//, '').replaceAll(/%3D/gi, '=').split('/');
  if (segments.at(-1) === '') segments.pop();
  const firstArgument = segments.findIndex((segment) => segment.includes('='));
  const mainCount = firstArgument < 0 ? segments.length : firstArgument;
  return { segments, main: segments.slice(0, mainCount).reverse(), args: segments.slice(mainCount) };
}
