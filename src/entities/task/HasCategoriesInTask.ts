import { CommonLogger } from '~/kernel/base/CommonLogger';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Task } from './Task';

/** Whether a task has a category that still exists. Archived ones count only on request. */
export async function HasCategoriesInTask(
  { id, categoryIds }: Pick<Task, 'id' | 'categoryIds'>,
  includeArchived = false,
): Promise<boolean> {
  if (!categoryIds?.length) return false;
  try {
    const query = DomainContextProvider.queryByType(ObjectType.CATEGORY);
    const categories = await query.getByIds(categoryIds, { includeArchived });
    return categories.some((category) => includeArchived || !EntityUtils.isArchived(category));
  } catch (error) {
    CommonLogger.error("a task's categories could not be read", id, error);
    return false;
  }
}
