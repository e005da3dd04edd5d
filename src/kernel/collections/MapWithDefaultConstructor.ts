import { makeLogger } from '../base/makeLogger';

interface DefaultMaker<T> {
  newElementClass?: new () => T;
  createNewElement?: () => T;
}

const logger = makeLogger('typed-collection');

/** Named elements; one that is added without a value is made. */
export class MapWithDefaultConstructor<T> {
  private readonly elements = new Map<string, T | undefined>();

  constructor(private readonly maker: DefaultMaker<T> = {}) {}

  /** The first element of a name stays until it is removed. */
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
