import {
  type AnyEvent,
  type EventArgs,
  type EventTable,
  eventTable,
  type Listener,
  type RaisableEvent,
} from '~/vocabulary/eventTable';
import { makeLogger } from './makeLogger';

/** Marks listeners that are to be removed together. */
export type Namespace = `.${string}`;

type Events<Event extends AnyEvent = AnyEvent> = Event | readonly Event[];

interface Entry {
  listener: Listener<AnyEvent>;
  context: unknown;
  namespace: string | undefined;
  isOnce: boolean;
  isRemoved: boolean;
}

const logger = makeLogger('broadcast');
const isNamespace = (text: unknown): text is Namespace => typeof text === 'string' && text.startsWith('.');

/**
 * Delivers events to listeners, synchronously and in order; a listener that returns false stops the rest.
 *
 * Listener lists are replaced, never mutated. A delivery iterates over the list as it was at its start, and skips
 * entries removed since. So listeners may safely subscribe, unsubscribe and raise events.
 */
export class EventBus {
  protected showInfo = (message: string): void => logger.warn(message);
  protected showError = (message: string): void => logger.error(message);
  private readonly entries = new Map<string, readonly Entry[]>();

  constructor(
    private readonly name: string,
    private readonly tables = new Map<string, EventTable>(),
  ) {}

  /** A separate bus with its own listeners and tables. */
  instance(name: string): EventBus {
    return new EventBus(name);
  }

  /** Adds a listener to one or more events. `prepend` puts it in front of the others. */
  on<Event extends AnyEvent>(
    events: Events<Event>,
    listener: Listener<NoInfer<Event>>,
    context?: unknown,
    prepend?: boolean,
  ): this;
  on<Event extends AnyEvent>(
    events: Events<Event>,
    namespace: Namespace | undefined,
    listener: Listener<NoInfer<Event>>,
    context?: unknown,
    prepend?: boolean,
  ): this;
  on(events: Events, ...rest: unknown[]): this {
    const [namespace, listener, context, prepend] = typeof rest[0] === 'function' ? [undefined, ...rest] : rest;
    this.add(events, { namespace, listener, context, isOnce: false }, Boolean(prepend));
    return this;
  }

  /** Like `on`, but the listener is removed after its first call. */
  one<Event extends AnyEvent>(
    events: Events<Event>,
    listener: Listener<NoInfer<Event>> | undefined,
    context?: unknown,
  ): this;
  one<Event extends AnyEvent>(
    events: Events<Event>,
    namespace: Namespace | undefined,
    listener: Listener<NoInfer<Event>> | undefined,
    context?: unknown,
  ): this;
  one(events: Events, ...rest: unknown[]): this {
    const [namespace, listener, context] = typeof rest[0] === 'function' ? [undefined, ...rest] : rest;
    if (listener) this.add(events, { namespace, listener, context, isOnce: true }, false);
    return this;
  }

  /**
   * Removes the listeners of `events`: all, or those that match the namespace and function given. A namespace alone
   * removes its listeners from every event.
   */
  off(namespace: Namespace): this;
  off<Event extends AnyEvent>(events: Events<Event> | undefined, listener?: Listener<NoInfer<Event>>): this;
  off<Event extends AnyEvent>(
    events: Events<Event> | undefined,
    namespace: Namespace,
    listener?: Listener<NoInfer<Event>>,
  ): this;
  off(events: Events | Namespace | undefined, ...rest: unknown[]): this {
    if (isNamespace(events) && !rest.length) {
      for (const event of [...this.entries.keys()]) this.remove(event, (entry) => entry.namespace === events);
      return this;
    }
    const [namespace, listener] = typeof rest[0] === 'string' ? rest : [undefined, rest[0]];
    for (const event of this.names(events)) {
      this.remove(
        event,
        (entry) => (!namespace || entry.namespace === namespace) && (!listener || entry.listener === listener),
      );
    }
    return this;
  }

  /** Delivers at once. Listeners always receive three values: what is not given arrives as undefined, null and null. */
  trig<Args extends EventArgs>(event: RaisableEvent<Args>, ...args: NoInfer<Args>): this;
  trig(event: AnyEvent, a?: unknown, b: unknown = null, c: unknown = null): this {
    const entries = this.entries.get(event);
    if (!entries) return this;
    for (const entry of entries) {
      if (entry.isRemoved) continue;
      if (entry.isOnce) this.remove(event, (other) => other === entry);
      if (entry.listener.call(entry.context, a, b, c) === false) break;
    }
    return this;
  }

  /** Delivers after the current code has finished. */
  aTrig<Args extends EventArgs>(event: RaisableEvent<Args>, ...args: NoInfer<Args>): this {
    setTimeout(() => this.trig<Args>(event, ...args), 0);
    return this;
  }

  /** Removes every listener of every event. */
  clean(): this {
    for (const event of [...this.entries.keys()]) this.remove(event, () => true);
    return this;
  }

  /** Defines events of a group and returns the group's table. */
  events<Table extends EventTable>(group: string, table: Table): Readonly<Table>;
  events(group: string): EventTable;
  events(group: string, table: EventTable = {}): EventTable {
    return eventTable(group, table, this.tables, this.showError);
  }

  getEvents(group: string, unexpected?: unknown): EventTable {
    if (unexpected) this.showError('trying to use getEvents as setEvent!');
    return this.events(group);
  }

  getAllEvents(): ReadonlyMap<string, EventTable> {
    return this.tables;
  }

  private add(
    events: unknown,
    {
      namespace,
      listener,
      context,
      isOnce,
    }: { namespace: unknown; listener: unknown; context: unknown; isOnce: boolean },
    prepend: boolean,
  ): void {
    if (namespace && !isNamespace(namespace)) {
      throw new Error(`#${this.name} - broadcast can't use namespaces without '.' dot`);
    }
    for (const event of this.names(events)) {
      const entry = { listener, context, namespace: namespace || undefined, isOnce, isRemoved: false } as Entry;
      const entries = this.entries.get(event) ?? [];
      this.entries.set(event, prepend ? [entry, ...entries] : [...entries, entry]);
    }
  }

  private remove(event: string, matches: (entry: Entry) => boolean): void {
    const entries = this.entries.get(event);
    if (!entries) return;
    const kept = entries.filter((entry) => {
      const isMatch = matches(entry);
      if (isMatch) entry.isRemoved = true;
      return !isMatch;
    });
    if (kept.length) this.entries.set(event, kept);
    else this.entries.delete(event);
  }

  /** An event that its table lacks arrives here as undefined, which is logged. */
  private names(events: unknown): string[] {
    const names = typeof events === 'string' ? events.split(' ') : events;
    if (!Array.isArray(names)) {
      this.showInfo('something wrong with messages, please check it!');
      return [];
    }
    return names.filter((name) => {
      const isNamed = Boolean(name) && name !== 'undefined';
      if (!isNamed) this.showInfo('some event not dispatched, please check it!');
      return isNamed;
    });
  }
}
