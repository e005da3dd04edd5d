import type { Category } from '~/entities/category/Category';
import { CategoryCollection } from '~/offline-store/collections/CategoryCollection';

/** Each folder may have a category "Other". */
export function describeFolder({ parentId }: Pick<Category, 'parentId'>): string {
  const names: string[] = [];
  if (parentId) CategoryCollection.walkToRoot(parentId, ({ name = '' }) => names.unshift(name));
  return names.join(' / ');
}
