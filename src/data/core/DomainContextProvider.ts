import { ClientException } from '~/kernel/base/ClientException';
import type { ObjectType } from '~/vocabulary/ObjectType';
import type { AbstractApplicationService } from './AbstractApplicationService';
import type { AbstractContext } from './AbstractContext';
import type { EntityContexts } from './EntityContexts';
import type { Query } from './specification/Query';
import type { TypedIdentifiable } from './entity/TypedIdentifiable';

/** A caller that may ask for any `ObjectType` gets the usual part, not a union of all contexts. */
type Part<Name extends ObjectType, Kind extends string, Usual> = ObjectType extends Name
  ? Usual
  : Name extends keyof EntityContexts
    ? EntityContexts[Name] extends Record<Kind, infer Own>
      ? Own
      : Usual
    : Usual;
type QueryOf<Name extends ObjectType> = Part<Name, 'query', Query>;
type EntityOf<Name extends ObjectType> = QueryOf<Name> extends Query<infer E> ? E : TypedIdentifiable;
type ControllerOf<Name extends ObjectType> = Part<Name, 'controller', AbstractApplicationService<EntityOf<Name>>>;

/** The registry of entity contexts, empty until the data side has started: await `awaitStartContexts` first. */
export class DomainContextProviderClass {
  private readonly contexts = new Map<string, AbstractContext>();

  /** The first context of a name stays. */
  addContext(context: AbstractContext): this {
    if (!this.contexts.has(context.name)) this.contexts.set(context.name, context);
    return this;
  }

  byType<Name extends ObjectType>(name: Name): AbstractContext<ControllerOf<Name>, QueryOf<Name>> {
    const context = this.contexts.get(name);
    if (!context?.hasPermission()) throw new ClientException(`Warning context: '${name}' not found`);
    return context as AbstractContext<ControllerOf<Name>, QueryOf<Name>>;
  }

  /** Writes. */
  controllerByType<Name extends ObjectType>(name: Name): ControllerOf<Name> {
    return this.byType(name).controller();
  }

  /** Reads. */
  queryByType<Name extends ObjectType>(name: Name): QueryOf<Name> {
    return this.byType(name).query();
  }

  /** Includes the contexts that the user has no permission for. */
  forEachContext(visit: (context: AbstractContext, name: string) => void): void {
    this.contexts.forEach(visit);
  }
}

export const DomainContextProvider = new DomainContextProviderClass();
