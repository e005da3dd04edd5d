import type { Engine } from '../engine/Engine';
import type { BasePartClass } from './BasePartClass';
import type { PartData } from './FigureData';
import type { PartClass, PartParams } from './PartClass';

/** The classes of figures by name. */
export class PartRegistry {
  private readonly classes: Map<string, PartClass>;

  constructor(private readonly engine: Engine) {
    this.classes = new Map(Object.entries(engine.profile.parts));
  }

  /** The class of a name, which a given class replaces. */
  define(name: string, partClass?: PartClass): PartClass | undefined {
    if (partClass) this.classes.set(name, partClass);
    const found = this.classes.get(name);
    if (!found) this.engine.log('parts').info('part is not defined, is it all ok?', name);
    return found;
  }

  has(name: string): boolean {
    return this.classes.has(name);
  }

  make(name: string, data: PartData, params?: PartParams): BasePartClass | undefined {
    const Part = this.define(name);
    return Part && new Part(this.engine, data as never, params);
  }
}
