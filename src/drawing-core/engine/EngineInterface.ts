import type { Engine } from './Engine';

type Operation = (...values: never[]) => unknown;

/** Adds operations to what hosts see of an engine. */
export class EngineInterface {
  constructor(private readonly engine: Engine) {}

  /** A name that is taken keeps its first operation. */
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
    // Deleting would not hide an operation of the class.
    if (Reflect.get(api, name) !== undefined) Reflect.set(api, name, undefined);
    else this.engine.log('interface').info('method is not defined, or wrong handler', name);
  }
}
