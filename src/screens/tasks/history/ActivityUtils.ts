export const ActivityUtils = {
  /** The ids of a list, which an event carries as text: `["a","b"]` or `[a, b]`. */
  getChangesIds: (value: unknown): string[] =>
    String(value ?? '')
      .replace(/["[\]]/g, '')
      .split(',')
      .map((id) => id.trim())
      .filter(Boolean),
};
