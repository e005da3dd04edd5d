import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { CategoriesEvents } from '~/vocabulary/events/entities/CategoriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Category } from './Category';
import { CategoryController } from './CategoryController';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    category: { controller: CategoryController; query: Query<Category> };
  }
}

export const CategoryContextClass = describeContext({
  name: ObjectType.CATEGORY,
  entity: Category,
  events: usualEvents(CategoriesEvents.onUpdated, CategoriesEvents.onDeleted),
  cache: 'with descendants',
  controller: CategoryController,
});
