type Members = Record<string, unknown>;

const isObject = (value: unknown): value is Members => typeof value === 'object' && value !== null;

/**
 * Lays a configuration over another, in place. A null leaves what is there. Lists merge element by element, so a shorter list
 * replaces only the first elements.
 */
export function mergeConfig(target: object, source: object): void {
  const members = target as Members;
  for (const [key, value] of Object.entries(source)) {
    // Assigning to this key would change the prototype; a fetched text can hold it.
    if (key === '__proto__') continue;
    const present = Object.hasOwn(target, key) ? members[key] : undefined;
    if (present === undefined) members[key] = value;
    else if (isObject(value) && isObject(present)) mergeConfig(present, value);
    else if (value !== null) members[key] = value;
  }
}
