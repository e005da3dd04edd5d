import type { Space } from './Space.ts';

/** Rejects types that would not survive `JSON.stringify`, such as `Map`, `Set` and `Date`. */
type Plain<T> = T extends (...args: never[]) => unknown
  ? never
  : T extends object
    ? { [K in keyof T]: Plain<T[K]> }
    : T;

/** The keys of a space's file. The first three are those of `Space` itself. */
const savedNames = new Set(['items', 'events', 'sessions']);

/** Declares state that each space has until the process ends. Returns the getter; change its value in place. */
export function memoryState<T extends object>(initial: () => T): (space: Space) => T {
  const values = new WeakMap<Space, T>();
  return (space) => {
    if (!values.has(space)) values.set(space, initial());
    return values.get(space)!;
  };
}

/** Like `memoryState`, but saved in the space's file under `name`. Each call of the getter schedules a save. */
export function savedState<T extends object>(name: string, initial: () => T & Plain<T>): (space: Space) => T {
  if (savedNames.has(name)) throw new Error(`The state "${name}" is declared twice`);
  savedNames.add(name);
  return (space) => {
    space.saveSoon();
    return (space.savedStates[name] ??= initial()) as T;
  };
}
