/** Any event, for code that does not read the payload. */
export type AnyEvent = string;

/** The events of one group: the key by which code names an event, and the event's full name. */
export type EventTable<Key extends string = string> = Readonly<Record<Key, string>>;

/** The tables of the app-wide bus, by group. */
export const eventTables = new Map<string, Record<string, string>>();

/**
 * Defines events of a group and returns the group's table, which is one object for the life of the bus. `codes` maps each
 * key to its short code; a list of keys uses the keys as codes. A table that would reuse a name is refused, and reported.
 */
export function eventTable<Key extends string>(
  group: string,
  codes: Readonly<Record<Key, string>> | readonly Key[],
  tables: Map<string, Record<string, string>> = eventTables,
  report: (problem: string) => void = console.error,
): EventTable<Key> {
  const added: [string, string][] = Array.isArray(codes)
    ? codes.map((key: Key) => [key, `${group}#${key}`])
    : Object.entries<string>(codes as Record<Key, string>).map(([key, code]) => [key, `${group}#${code}`]);

  const table = tables.get(group) ?? {};
  tables.set(group, table);

  const fresh = new Set<string>();
  for (const [, name] of added) {
    if (fresh.has(name)) {
      report(
        `problems with "${group}". event ${name.slice(group.length + 1)} trying to define already existed event name`,
      );
    }
    fresh.add(name);
  }

  const used = new Set(Object.values(table));
  const taken = added.find(([key, name]) => key in table || used.has(name));
  if (taken) report(`problems with "${group}". event "${taken[0]}" already exists`);
  else Object.assign(table, Object.fromEntries(added));
  return table as EventTable<Key>;
}
