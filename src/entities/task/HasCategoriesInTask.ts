import { CommonLogger } from '~/kernel/base/CommonLogger';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/EntityUtils';
import { ObjectType } from '~/vocabulary/ObjectType';

/** Whether a task has a category that still exists. Archived ones count only on request. */
export async function HasCategoriesInTask(taskId: string, includeArchived = false): Promise<boolean> {
  const task = await DomainContextProvider.queryByType(ObjectType.TASK).getById(taskId);
  if (!task?.categoryIds?.length) return false;
  try {
    const categories = await DomainContextProvider.queryByType(ObjectType.CATEGORY).getByIds(task.categoryIds, {
      includeArchived,
    });
    return categories.some((category) => includeArchived || !EntityUtils.isArchived(category));
  } catch (error) {
    CommonLogger.error("a task's categories could not be read", taskId, error);
    return false;
  }
}
