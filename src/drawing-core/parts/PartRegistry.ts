import type { Engine } from '../engine/Engine';
import type { BasePartClass } from './BasePartClass';
import type { DrawOptions } from './DrawOptions';
import type { PartData } from './FigureData';
import type { PartClass, PartParams } from './PartClass';

const getHelpers = ({ crossing }: Engine) => ({
  'draw-options-helper': (options?: DrawOptions): DrawOptions => ({ isSelection: false, ...options }),
  'crossing-helper': crossing,
  'nearest-helper': crossing,
});

type Helpers = ReturnType<typeof getHelpers>;

/** The classes of figures by name, and the helpers that they share. */
export class PartRegistry {
  private readonly classes: Map<string, PartClass>;

  constructor(private readonly engine: Engine) {
    this.classes = new Map(Object.entries(engine.profile.parts));
  }

  /** Returns the class or helper of a name, after replacing the class with `partClass` if given. */
  define<Name extends keyof Helpers>(name: Name): Helpers[Name];
  define(name: string, partClass?: PartClass): PartClass | undefined;
  define(name: string, partClass?: PartClass): unknown {
    if (partClass) this.classes.set(name, partClass);
    const found = this.classes.get(name) ?? new Map(Object.entries(getHelpers(this.engine))).get(name);
    if (!found) this.engine.log('parts').info('part is not defined, is it all ok?', name);
    return found;
  }

  has(name: string): boolean {
    return this.classes.has(name);
  }

  make(name: string, data: PartData, params?: PartParams): BasePartClass | undefined {
    const Part = this.classes.get(name);
    // Called only to log that the name is unknown.
    if (!Part) this.define(name);
    return Part && new Part(this.engine, data as never, params);
  }
}
