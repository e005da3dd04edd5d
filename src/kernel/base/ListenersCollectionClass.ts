import { FunctionsCollectionClass } from './FunctionsCollectionClass';
import { makeLogger } from './makeLogger';

const logger = makeLogger('listeners-collection');

/** The listeners of one widget by type; the types are fixed when it is made. */
export class ListenersCollectionClass<Type extends string = string> {
  private readonly collections: ReadonlyMap<string, FunctionsCollectionClass>;

  constructor(types?: Readonly<Partial<Record<Type, unknown>>>) {
    this.collections = new Map(Object.keys(types ?? {}).map((type) => [type, new FunctionsCollectionClass()]));
  }

  add(type: Type, fn?: (...args: never[]) => unknown): void {
    this.collectionToFill(type)?.add(fn);
  }

  once(type: Type, fn?: (...args: never[]) => unknown): void {
    this.collectionToFill(type)?.once(fn);
  }

  /** A list is taken as the arguments, any other value as the only argument. */
  callAll(type: Type, args?: unknown): void {
    const collection = this.collections.get(type);
    if (!collection) return logger.warn(`trying to call listeners of unknown type;${type}`);
    collection.callAll(Array.isArray(args) ? args : args === undefined ? [] : [args]);
  }

  getListenersCollection(type: Type): FunctionsCollectionClass | undefined {
    return this.collections.get(type);
  }

  private collectionToFill(type: Type): FunctionsCollectionClass | undefined {
    const collection = this.collections.get(type);
    if (!collection) logger.warn(`trying to add listener of unknown type;${type}`);
    return collection;
  }
}
