type AnyFunction = (...args: never[]) => unknown;

/** The listeners of one widget, called from the last added to the first; one that returns false stops the rest. */
export class FunctionsCollectionClass {
  private functions: { fn: AnyFunction; isOnce: boolean }[] = [];

  add(fn?: AnyFunction): void {
    if (fn) this.functions.push({ fn, isOnce: false });
  }

  once(fn?: AnyFunction): void {
    if (fn) this.functions.push({ fn, isOnce: true });
  }

  remove(fn: AnyFunction): void {
    const index = this.functions.findIndex((entry) => entry.fn === fn);
    if (index >= 0) this.functions.splice(index, 1);
  }

  callAll(args?: readonly unknown[]): void;
  callAll(context: unknown, args: readonly unknown[] | undefined): void;
  callAll(...given: unknown[]): void {
    const [context, args = []] = (given.length < 2 ? [undefined, given[0]] : given) as [unknown, unknown[] | undefined];
    for (const entry of this.functions.toReversed()) {
      const isRemovedMeanwhile = !this.functions.includes(entry);
      if (isRemovedMeanwhile) continue;
      const result = entry.fn.apply(context, args as never[]);
      if (entry.isOnce) this.functions = this.functions.filter((other) => other !== entry);
      if (result === false) return;
    }
  }
}
