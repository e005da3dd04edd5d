const PROTOCOLS = new Set(['http:', 'https:', 'mailto:', 'tel:']);

/** Whether an address from outside may be the `href` of a link. */
export function canFollow(address = ''): boolean {
  try {
    return PROTOCOLS.has(new URL(address, location.href).protocol);
  } catch {
    return false;
  }
}
