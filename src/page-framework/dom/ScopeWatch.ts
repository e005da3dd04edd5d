/** Hears of the fields of a plain object. `pos` is where a change inside a list begins. */
export interface FieldListener {
  onField(name: string, value: unknown, former: unknown, pos?: number): void;
}

/** What a list offers as long as a page shows it. */
export interface WatchedList<Item> extends Array<Item> {
  /** Appends many items in one step. */
  pushList(items: readonly Item[]): void;
  clear(): void;
}

const NOBODY: readonly FieldListener[] = [];

function without(listeners: readonly FieldListener[], gone: FieldListener): readonly FieldListener[] {
  const rest = listeners.length ? listeners.filter((listener) => listener !== gone) : NOBODY;
  return rest.length ? rest : NOBODY;
}

/** The watched fields of one object: their values, and who hears of them. */
class ObjectWatch {
  readonly values: Record<string, unknown> = {};
  watchers = NOBODY;
  observers = NOBODY;

  assign(name: string, value: unknown): void {
    const former = this.values[name];
    if (Object.is(value, former)) return;
    if (Array.isArray(former)) unfollowList(former, this, name);
    this.values[name] = value;
    if (Array.isArray(value) && this.isHeard()) followList(value, this, name);
    this.tell(name, former);
  }

  tell(name: string, former: unknown, pos?: number): void {
    const value = this.values[name];
    for (const watcher of this.watchers) watcher.onField(name, value, former, pos);
    for (const observer of this.observers) observer.onField(name, value, former, pos);
  }

  isHeard(): boolean {
    return this.watchers.length + this.observers.length > 0;
  }
}

/** Beside the objects, not in them: whoever copies or compares an item sees its own fields only. */
const watches = new WeakMap<object, ObjectWatch>();
const listOwners = new WeakMap<readonly unknown[], readonly { watch: ObjectWatch; name: string }[]>();

/** One pair of functions a name, whatever the object: thousands of rows share them. */
const accessors = new Map<string, PropertyDescriptor>();

function accessorOf(name: string): PropertyDescriptor {
  let accessor = accessors.get(name);
  if (!accessor) {
    accessor = {
      configurable: true,
      enumerable: true,
      get(this: object) {
        return watches.get(this)!.values[name];
      },
      set(this: object, value: unknown) {
        watches.get(this)!.assign(name, value);
      },
    };
    accessors.set(name, accessor);
  }
  return accessor;
}

/** Where a change made in place begins. Writing to an index (`list[2] = item`) goes unnoticed: use `splice`. */
const changes = {
  push: (list: unknown[]) => list.length,
  pop: (list: unknown[]) => list.length - 1,
  splice: (list: unknown[], start: number) => (start < 0 ? Math.max(0, list.length + start) : start),
  shift: () => 0,
  unshift: () => 0,
  sort: () => 0,
  reverse: () => 0,
};

const method = (value: unknown): PropertyDescriptor => ({ value, configurable: true, writable: true });

const watchedList: object = Object.create(Array.prototype, {
  ...Object.fromEntries(
    Object.entries(changes).map(([name, firstChange]) => {
      const change = Array.prototype[name as keyof typeof changes] as (...args: never[]) => unknown;
      return [
        name,
        method(function (this: unknown[], ...args: never[]) {
          const pos = firstChange(this, args[0] ?? 0);
          const result = change.apply(this, args);
          tellList(this, pos);
          return result;
        }),
      ];
    }),
  ),
  pushList: method(function (this: unknown[], items: readonly unknown[]) {
    const pos = this.length;
    for (const item of items) this[this.length] = item;
    tellList(this, pos);
  }),
  clear: method(function (this: unknown[]) {
    this.length = 0;
    tellList(this, 0);
  }),
});

function tellList(list: unknown[], pos: number): void {
  for (const { watch, name } of listOwners.get(list) ?? []) watch.tell(name, list, pos);
}

function followList(list: unknown[], watch: ObjectWatch, name: string): void {
  if (Object.getPrototypeOf(list) === Array.prototype) Reflect.setPrototypeOf(list, watchedList);
  unfollowList(list, watch, name);
  listOwners.set(list, [...(listOwners.get(list) ?? []), { watch, name }]);
}

function unfollowList(list: unknown[], watch: ObjectWatch, name: string): void {
  const owners = listOwners.get(list)?.filter((owner) => owner.watch !== watch || owner.name !== name);
  if (owners) listOwners.set(list, owners);
}

/** Turns fields of plain objects into accessors, so that an assignment is heard. */
export const ScopeWatch = {
  /**
   * A listener hears of every watched field of the object, those of other listeners included. Names that the object lacks
   * are passed over. Observers come after the watchers, which draw.
   */
  add(object: object, names: readonly string[], listener: FieldListener, isObserver = false): void {
    let watch = watches.get(object);
    if (!watch) watches.set(object, (watch = new ObjectWatch()));
    if (isObserver) watch.observers = [...watch.observers, listener];
    else watch.watchers = [...watch.watchers, listener];

    for (const name of names) {
      if (!Object.hasOwn(object, name)) continue;
      const accessor = accessorOf(name);
      // A field that was deleted and set again is a plain one.
      if (!(name in watch.values) || Object.getOwnPropertyDescriptor(object, name)?.get !== accessor.get) {
        watch.values[name] = (object as Record<string, unknown>)[name];
        // A frozen object stays as it is: it cannot change either.
        Reflect.defineProperty(object, name, accessor);
      }
      const value = watch.values[name];
      if (Array.isArray(value)) followList(value, watch, name);
    }
  },

  remove(object: object, listener: FieldListener): void {
    const watch = watches.get(object);
    if (!watch) return;
    watch.watchers = without(watch.watchers, listener);
    watch.observers = without(watch.observers, listener);
    if (watch.isHeard()) return;
    for (const name in watch.values) {
      const value = watch.values[name];
      if (Array.isArray(value)) unfollowList(value, watch, name);
    }
  },
};
