const isObject = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null;

/**
 * Whether the configuration in force has everything that a fetched one brings. What only the one in force has does not
 * count: it comes from the built-in configuration.
 */
export function isConfigurationCovered(fetched: unknown, inForce: unknown): boolean {
  if (fetched === null) return typeof inForce === 'object';
  if (!isObject(fetched)) return fetched === inForce;
  return isObject(inForce) && Object.keys(fetched).every((key) => isConfigurationCovered(fetched[key], inForce[key]));
}
