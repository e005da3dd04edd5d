/** Words that stand for an emptied list. */
const NO_IDS: readonly string[] = ['null', 'not_assign'];

export const ActivityUtils = {
  /** The ids of a list, which an event carries as text: `["a","b"]` or `[a, b]`. */
  getChangesIds: (value: unknown): string[] =>
    (typeof value === 'string' ? value : JSON.stringify(value ?? ''))
      .replace(/["[\]]/g, '')
      .split(',')
      .map((id) => id.trim())
      .filter((id) => id && !NO_IDS.includes(id)),
};
