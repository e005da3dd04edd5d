/** Is notified when a field of a plain object changes. For a change inside a list, `pos` is the first changed index. */
export interface FieldListener {
  onField(name: string, value: unknown, former: unknown, pos?: number): void;
}

/** The extra methods that an array has while it is bound to a template. */
export interface WatchedList<Item> extends Array<Item> {
  /** Appends many items in one step. */
  pushList(items: readonly Item[]): void;
  clear(): void;
}

const NO_LISTENERS: readonly FieldListener[] = [];

function without(listeners: readonly FieldListener[], gone: FieldListener): readonly FieldListener[] {
  const rest = listeners.length ? listeners.filter((listener) => listener !== gone) : NO_LISTENERS;
  return rest.length ? rest : NO_LISTENERS;
}

/** The watched fields of one object: their values and their listeners. */
class ObjectWatch {
  readonly values: Record<string, unknown> = {};
  watchers = NO_LISTENERS;
  observers = NO_LISTENERS;

  assign(name: string, value: unknown): void {
    const former = this.values[name];
    if (Object.is(value, former)) return;
    if (Array.isArray(former)) unfollowList(former, this, name);
    this.values[name] = value;
    if (Array.isArray(value) && this.hasListeners()) followList(value, this, name);
    this.emit(name, former);
  }

  emit(name: string, former: unknown, pos?: number): void {
    const value = this.values[name];
    for (const watcher of this.watchers) watcher.onField(name, value, former, pos);
    for (const observer of this.observers) observer.onField(name, value, former, pos);
  }

  hasListeners(): boolean {
    return this.watchers.length + this.observers.length > 0;
  }
}

/** Kept outside the objects, so that copying or comparing an item sees only its own fields. */
const watches = new WeakMap<object, ObjectWatch>();
const listOwners = new WeakMap<readonly unknown[], readonly { watch: ObjectWatch; name: string }[]>();

/** One getter and setter per field name, shared by all objects: there may be thousands of rows. */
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

/** The first index that each mutating method changes. `list[2] = item` goes unnoticed: use `splice`. */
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
          emitListChange(this, pos);
          return result;
        }),
      ];
    }),
  ),
  pushList: method(function (this: unknown[], items: readonly unknown[]) {
    const pos = this.length;
    for (const item of items) this[this.length] = item;
    emitListChange(this, pos);
  }),
  clear: method(function (this: unknown[]) {
    this.length = 0;
    emitListChange(this, 0);
  }),
});

function emitListChange(list: unknown[], pos: number): void {
  for (const { watch, name } of listOwners.get(list) ?? []) watch.emit(name, list, pos);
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

/** Turns fields of plain objects into accessors, so that an assignment notifies listeners. */
export const ScopeWatch = {
  /**
   * A listener is notified of every watched field of the object, including those added for other listeners. Names that
   * the object lacks are skipped. Observers are called after the watchers, which update the DOM.
   */
  add(object: object, names: readonly string[], listener: FieldListener, isObserver = false): void {
    let watch = watches.get(object);
    if (!watch) watches.set(object, (watch = new ObjectWatch()));
    if (isObserver) watch.observers = [...watch.observers, listener];
    else watch.watchers = [...watch.watchers, listener];

    for (const name of names) {
      if (!Object.hasOwn(object, name)) continue;
      const accessor = accessorOf(name);
      // A field that was deleted and set again has lost its accessor.
      if (!(name in watch.values) || Object.getOwnPropertyDescriptor(object, name)?.get !== accessor.get) {
        watch.values[name] = (object as Record<string, unknown>)[name];
        // Fails silently on a frozen object, which cannot change anyway.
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
    if (watch.hasListeners()) return;
    for (const name in watch.values) {
      const value = watch.values[name];
      if (Array.isArray(value)) unfollowList(value, watch, name);
    }
  },
};
