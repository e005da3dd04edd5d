import { isPlainObject } from '~/kernel/values/objects/isPlainObject';

/** Returns the value of a name, or stores `value` under it, once. An empty object becomes a nested registry. */
export type Registry = (name: string, value?: unknown, options?: { silent?: boolean }) => unknown;

export function createRegistry(first: Readonly<Record<string, unknown>> = {}): Registry {
  const stored = new Map(Object.entries(first));
  const complain = (name: string, problem: string) => console.error(`fenPoint error: component "${name}" ${problem}`);

  return (name, value, { silent = false } = {}) => {
    if (typeof name !== 'string') return undefined;
    if (value === undefined || value === null) {
      if (!stored.has(name) && !silent) complain(name, 'is not defined...');
      return stored.get(name);
    }
    if (stored.has(name)) return complain(name, 'is already defined. terminating...');
    stored.set(name, isPlainObject(value) && !Object.keys(value).length ? createRegistry() : value);
    return stored.get(name);
  };
}
