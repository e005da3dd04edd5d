import { entityClass } from '~/data/core/entity/entityClass';
import { entityOnly, key, list, record, text } from '~/data/core/entity/fields';
import { type HookFunction, hookEvaluator } from '~/data/hooks/HookEvaluator';
import { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { ViewFilterDefinition } from './ViewFilterDefinition';

/** The server keeps more in it, which only its own search reads. */
export interface ViewQuery {
  /** The type of the listed items. */
  type?: ObjectType;
  /** The first page. */
  pagination?: { offset?: number; limit?: number };
}

export interface ViewCreation {
  /** The type of the created item. */
  type?: ObjectType;
  formId: string;
}

/** A list of items that an organisation has defined: what the server selects, and how each item is displayed. */
export class View extends entityClass(ObjectType.VIEW, TypedIdentifiable, {
  id: key,
  type: entityOnly(text),
  title: text,
  /** A `ViewType`, if this version of the app knows it. */
  class: text,
  query: record<ViewQuery>(),
  map: text,
  settings: record(),
  /** Missing if the view creates nothing. */
  forCreate: record<ViewCreation>(),
  filters: list<ViewFilterDefinition>(),
}) {
  /** Makes the function that turns an item of the server into what is displayed. Needs a started `hookEvaluator`. */
  hook(): HookFunction {
    return hookEvaluator.compile(this.map ?? '');
  }
}
