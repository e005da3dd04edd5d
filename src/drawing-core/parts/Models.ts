import type { Engine } from '../engine/Engine';
import type { BasePartClass } from './BasePartClass';

type Factory = () => readonly BasePartClass[];

/** Named factories of whole lists of figures. The start option `model` names the one to begin with. */
export class Models {
  private readonly factories = new Map<string, Factory>();

  constructor(private readonly engine: Engine) {}

  start(): void {
    const { config, api } = this.engine;
    const factory = config.model ? this.define(config.model) : undefined;
    if (factory) api.elements(factory());
  }

  stop(): void {}

  /** Returns the factory of a name, after replacing it with `factory` if given. Without a name, returns all. */
  define(): ReadonlyMap<string, Factory>;
  define(name: string, factory?: Factory): Factory | undefined;
  define(name?: string, factory?: Factory): ReadonlyMap<string, Factory> | Factory | undefined {
    if (!name) return this.factories;
    if (factory) this.factories.set(name, factory);
    if (!this.factories.has(name)) this.engine.log('models').info('model is not defined, is it all ok?', name);
    return this.factories.get(name);
  }
}
