import type { ContextParts } from '~/data/core/ContextDescription';
import type { Changes, Update } from '~/data/core/CRUDRepository';
import type { Category } from './Category';

/** Changes categories on the server at once. Failures reach the caller, who shows them. */
export class CategoryController {
  private readonly service;

  constructor({ service }: Pick<ContextParts<Category, unknown, unknown>, 'service'>) {
    this.service = service;
  }

  createNewCategory(category: Changes<Category>): Promise<Category> {
    return this.service.create(category);
  }

  updateCategory(changes: Update<Category>): Promise<Category> {
    return this.service.update(changes);
  }

  removeCategory(ids: readonly string[]): Promise<boolean> {
    return this.service.remove(ids);
  }
}
