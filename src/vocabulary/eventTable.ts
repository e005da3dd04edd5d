// Never set at run time, where an event is just its name: these keys carry its types.
declare const delivers: unique symbol;
declare const accepts: unique symbol;

/** The arguments of an event, at most three. */
export type EventArgs = [first?: unknown, second?: unknown, third?: unknown];

/** An event to listen to, whose listeners get at least these values. */
export type EventWith<A, B = unknown, C = unknown> = string & { readonly [delivers]: readonly [A, B, C] };

/** Any event, for code that does not read the payload. */
export type AnyEvent = EventWith<unknown>;

/** An event that may be raised with these arguments. */
export type RaisableEvent<Args extends EventArgs = []> = AnyEvent & { readonly [accepts]: (...args: Args) => void };

type At<Args, Index extends string> = Args extends unknown
  ? Index extends keyof Args
    ? Args[Index]
    : undefined
  : never;

/** The bus passes null for a second or third argument that is left out. */
type OrNull<Value> = Value extends undefined ? null : Value;

/** An event of a table: `Args` is what `trig` takes and what listeners get. */
export type BusEvent<Args extends EventArgs = []> = RaisableEvent<Args> &
  EventWith<At<Args, '0'>, OrNull<At<Args, '1'>>, OrNull<At<Args, '2'>>>;

/** The first value that listeners get. Of a union of events, the union of theirs. */
export type PayloadOf<Event extends AnyEvent> = Event[typeof delivers][0];

/** A listener of one event, or of a union of events. Returning false stops the delivery. */
export type Listener<Event extends AnyEvent> = (
  first: PayloadOf<Event>,
  second: Event[typeof delivers][1],
  third: Event[typeof delivers][2],
) => unknown;

/** The events of one group, by the key under which code names them. */
export type EventTable = Readonly<Record<string, AnyEvent>>;

/** The tables of the app-wide bus, by group. */
export const eventTables = new Map<string, EventTable>();

/**
 * Declares an event and its arguments: `busEvent<[planId: string]>()`. In a table, `code` is the event's short code and
 * defaults to its key. Outside a table it is the whole name.
 */
export const busEvent = <Args extends EventArgs = []>(code = '') => code as BusEvent<Args>;

/**
 * Defines events of a group and returns the group's table, which is one object for the life of the bus. A table that
 * would reuse a name is refused, and reported.
 */
export function eventTable<Table extends EventTable>(
  group: string,
  events: Table,
  tables: Map<string, EventTable> = eventTables,
  report: (problem: string) => void = console.error,
): Readonly<Table> {
  const added = Object.entries(events).map(([key, code]) => [key, `${group}#${code || key}`] as const);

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

  const used = new Set<string>(Object.values(table));
  const taken = added.find(([key, name]) => key in table || used.has(name));
  if (taken) report(`problems with "${group}". event "${taken[0]}" already exists`);
  else Object.assign(table, Object.fromEntries(added));
  return table as Table;
}
