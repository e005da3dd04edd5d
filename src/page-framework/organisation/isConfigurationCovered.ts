const isObject = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null;

/**
 * Returns true if `inForce` already has every value of `fetched`. Keys that only `inForce` has are ignored: they come
 * from the built-in configuration.
 */
export function isConfigurationCovered(fetched: unknown, inForce: unknown): boolean {
  if (fetched === null) return typeof inForce === 'object';
  if (!isObject(fetched)) return fetched === inForce;
  return isObject(inForce) && Object.keys(fetched).every((key) => isConfigurationCovered(fetched[key], inForce[key]));
}
