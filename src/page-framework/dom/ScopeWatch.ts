/** Hears of a field of a plain object. `pos` is where a change inside a list begins. */
export interface FieldListener {
  onField(value: unknown, former: unknown, pos?: number): void;
}

/** What a list offers as long as a page shows it. */
export interface WatchedList<Item> extends Array<Item> {
  /** Appends many items in one step. */
  pushList(items: readonly Item[]): void;
  clear(): void;
}

const NOBODY: readonly FieldListener[] = [];

class Field {
  watchers = NOBODY;
  observers = NOBODY;

  constructor(public value: unknown) {}

  assign(value: unknown): void {
    const former = this.value;
    if (Object.is(value, former)) return;
    this.unfollowList();
    this.value = value;
    this.followList();
    this.tell(former);
  }

  tell(former: unknown, pos?: number): void {
    for (const watcher of this.watchers) watcher.onField(this.value, former, pos);
    for (const observer of this.observers) observer.onField(this.value, former, pos);
  }

  add(listener: FieldListener, isObserver: boolean): void {
    if (!this.isHeard()) this.followList();
    if (isObserver) this.observers = [...this.observers, listener];
    else this.watchers = [...this.watchers, listener];
  }

  remove(listener: FieldListener): void {
    this.watchers = this.watchers.filter((other) => other !== listener);
    this.observers = this.observers.filter((other) => other !== listener);
    if (!this.isHeard()) this.unfollowList();
  }

  private isHeard(): boolean {
    return this.watchers.length + this.observers.length > 0;
  }

  private followList(): void {
    if (!Array.isArray(this.value)) return;
    if (Object.getPrototypeOf(this.value) === Array.prototype) Reflect.setPrototypeOf(this.value, watchedList);
    const fields = fieldsOfLists.get(this.value);
    if (fields) fields.add(this);
    else fieldsOfLists.set(this.value, new Set([this]));
  }

  private unfollowList(): void {
    if (Array.isArray(this.value)) fieldsOfLists.get(this.value)?.delete(this);
  }
}

/** Beside the objects, not in them: whoever copies or compares an item sees its own fields only. */
const fieldsOfObjects = new WeakMap<object, Map<string, Field>>();
const fieldsOfLists = new WeakMap<readonly unknown[], Set<Field>>();

/** One pair of functions a name, whatever the object: thousands of rows share them. */
const accessors = new Map<string, PropertyDescriptor>();

function accessorOf(name: string): PropertyDescriptor {
  let accessor = accessors.get(name);
  if (!accessor) {
    const fieldOf = (object: object) => fieldsOfObjects.get(object)!.get(name)!;
    accessor = {
      configurable: true,
      enumerable: true,
      get(this: object) {
        return fieldOf(this).value;
      },
      set(this: object, value: unknown) {
        fieldOf(this).assign(value);
      },
    };
    accessors.set(name, accessor);
  }
  return accessor;
}

function tellList(list: unknown[], pos: number): void {
  for (const field of fieldsOfLists.get(list) ?? []) field.tell(list, pos);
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

/** Turns fields of plain objects into accessors, so that an assignment is heard. */
export const ScopeWatch = {
  /** Observers hear of a change after the watchers, which draw it. */
  add(object: object, name: string, listener: FieldListener, isObserver = false): void {
    let fields = fieldsOfObjects.get(object);
    if (!fields) fieldsOfObjects.set(object, (fields = new Map<string, Field>()));
    let field = fields.get(name);
    const accessor = accessorOf(name);
    // A field that was deleted and set again is a plain one.
    if (!field || Object.getOwnPropertyDescriptor(object, name)?.get !== accessor.get) {
      const value = (object as Record<string, unknown>)[name];
      if (field) field.value = value;
      else fields.set(name, (field = new Field(value)));
      // A frozen object stays as it is: it cannot change either.
      Reflect.defineProperty(object, name, accessor);
    }
    field.add(listener, isObserver);
  },

  remove(object: object, name: string, listener: FieldListener): void {
    fieldsOfObjects.get(object)?.get(name)?.remove(listener);
  },
};
