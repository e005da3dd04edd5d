type Waiting = (component: unknown) => void;

export interface ComponentRegistry {
  /** Returns a component, or defines it if `component` is given. A second definition of a name is refused. */
  (name: string, component?: unknown, options?: { silent?: boolean }): unknown;
  /** Calls back with a component as soon as it is defined; "a/b" looks for b in the registry a. */
  onModuleDefined(path: string, callback: Waiting): void;
  onModuleDefined(registry: ComponentRegistry, path: string, callback: Waiting): void;
  modules(names: readonly string[], callback: (...components: unknown[]) => void): void;
}

const report = (message: string) => console.error(`Kv error: ${message}`);
const isNamespace = (value: unknown) => typeof value === 'object' && value !== null && !Object.keys(value).length;

/** Makes a registry of named components; an empty object defines a registry inside it. */
export function makeComponentRegistry(): ComponentRegistry {
  const components = new Map<string, unknown>();
  const waiting = new Map<string, Waiting[]>();

  function define(name: string, value: unknown): unknown {
    if (components.has(name)) return report(`component "${name}" is already defined. terminating...`);
    const component = isNamespace(value) ? makeComponentRegistry() : value;
    components.set(name, component);
    const callbacks = waiting.get(name) ?? [];
    waiting.delete(name);
    for (const callback of callbacks) callback(component);
    return component;
  }

  function registry(name: string, value?: unknown, options?: { silent?: boolean }): unknown {
    if (typeof name !== 'string') return undefined;
    if (value !== undefined) return define(name, value);
    if (!components.has(name) && !options?.silent) report(`component "${name}" is not defined...`);
    return components.get(name);
  }

  function wait(path: string, callback: Waiting): void {
    const [name = '', ...rest] = path.split('/');
    const found = rest.length
      ? (inner: unknown) => (inner as ComponentRegistry).onModuleDefined(rest.join('/'), callback)
      : callback;
    if (components.has(name)) found(components.get(name));
    else waiting.set(name, [...(waiting.get(name) ?? []), found]);
  }

  return Object.assign(registry, {
    onModuleDefined(...args: [string, Waiting] | [ComponentRegistry, string, Waiting]): void {
      if (args.length === 2) wait(...args);
      else args[0].onModuleDefined(args[1], args[2]);
    },
    modules(names: readonly string[], callback: (...found: unknown[]) => void): void {
      callback(...names.map((name) => registry(name)));
    },
  });
}
