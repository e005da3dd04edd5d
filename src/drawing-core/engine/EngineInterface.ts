import type { Engine } from './Engine';

type Operation = (...values: never[]) => unknown;

/** Adds operations to an engine's public `api`. */
export class EngineInterface {
  constructor(private readonly engine: Engine) {}

  /** If the name is taken, the existing operation is kept. */
  register(name: string, operation: Operation): void;
  register(operations: Readonly<Record<string, Operation>>): void;
  register(first: string | Readonly<Record<string, Operation>>, second?: Operation): void {
    const { api } = this.engine;
    for (const [name, operation] of Object.entries(typeof first === 'string' ? { [first]: second } : first)) {
      if (Reflect.get(api, name) === undefined) Reflect.set(api, name, operation);
      else this.engine.log('interface').info('method already defined', name, operation);
    }
  }

  deregister(name: string): void {
    const { api } = this.engine;
    // Set to undefined, because `delete` would not hide a method of the prototype.
    if (Reflect.get(api, name) !== undefined) Reflect.set(api, name, undefined);
    else this.engine.log('interface').info('method is not defined, or wrong handler', name);
  }
}
