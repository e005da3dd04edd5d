import { makeLogger } from '../base/makeLogger';

interface DefaultMaker<T> {
  newElementClass?: new () => T;
  createNewElement?: () => T;
}

const logger = makeLogger('typed-collection');

/** Elements by name. `add` without an element creates a default one. */
export class MapWithDefaultConstructor<T> {
  private readonly elements = new Map<string, T | undefined>();

  constructor(private readonly maker: DefaultMaker<T> = {}) {}

  /** Logs an error and does nothing if the name is taken. */
  add(name: string, element?: T): void {
    if (this.elements.get(name)) return logger.error('addType# trying to add defined type');
    this.elements.set(name, element ?? this.makeElement());
  }

  remove(name: string): void {
    this.elements.delete(name);
  }

  get(name: string): T | undefined {
    return this.elements.get(name);
  }

  private makeElement(): T | undefined {
    const { newElementClass: ElementClass, createNewElement } = this.maker;
    return ElementClass ? new ElementClass() : createNewElement?.();
  }
}
