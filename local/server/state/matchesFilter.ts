type Fields = Readonly<Record<string, unknown>>;

const isRecord = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const isPeriod = (wanted: Fields) => Object.keys(wanted).every((key) => key === 'start' || key === 'end');

/** What a chosen item is recognised by: its id, or the fields that were sent of it. */
const leavesOf = (wanted: unknown): unknown[] =>
  isRecord(wanted) ? Object.values(wanted).flatMap((each) => leavesOf(each)) : [wanted];

function isWithin(value: unknown, { start, end }: { start?: number; end?: number }): boolean {
  return value != null && (start == null || Number(value) >= start) && (end == null || Number(value) <= end);
}

/**
 * Whether a value fulfils what a view's filters ask of it. They are a record of the item's shape; a text is found
 * within a text, one entry of a list is enough, { start, end } is a period, and null asks for no value.
 */
export function matchesFilter(value: unknown, wanted: unknown): boolean {
  if (wanted === null) return value == null;
  if (Array.isArray(wanted)) return wanted.flatMap(leavesOf).some((each) => each !== '' && matchesFilter(value, each));
  if (Array.isArray(value)) return value.some((each) => matchesFilter(each, wanted));
  if (isRecord(wanted)) {
    if (isPeriod(wanted)) return isWithin(value, wanted);
    return Object.entries(wanted).every(([key, each]) => matchesFilter(isRecord(value) ? value[key] : undefined, each));
  }
  // A linked item is stored with its id.
  const own = isRecord(value) ? value.id : value;
  if (typeof wanted !== 'string') return own === wanted;
  return typeof own === 'string' && own.toLowerCase().includes(wanted.toLowerCase());
}
