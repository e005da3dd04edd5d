type Members = Record<string, unknown>;

const isObject = (value: unknown): value is Members => typeof value === 'object' && value !== null;

/**
 * Merges `source` into `target`, in place. A null keeps the existing value. Arrays merge by index, so a shorter array
 * replaces only the first elements.
 */
export function mergeConfig(target: object, source: object): void {
  const members = target as Members;
  for (const [key, value] of Object.entries(source)) {
    // Fetched JSON can contain this key, and assigning to it would change the prototype.
    if (key === '__proto__') continue;
    const present = Object.hasOwn(target, key) ? members[key] : undefined;
    if (present === undefined) members[key] = value;
    else if (isObject(value) && isObject(present)) mergeConfig(present, value);
    else if (value !== null) members[key] = value;
  }
}
