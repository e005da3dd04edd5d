/*
 * Reads one page of tasks in a fixed order, once the start contexts are ready. The lists here take
 * their tasks from it, with no condition added to the query.
 */
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Sort } from '~/data/core/specification/Sort';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Task } from '~/entities/task/Task';
import { ObjectType } from '~/vocabulary/ObjectType';

/** The newest first, by number where several are of one moment. */
const sort = [Sort.dsc('createdDate'), Sort.asc('code')];

/**
 * The offset counts tasks, not pages: a limit of 20 with an offset of 40 asks for the 41st to the
 * 60th.
 */
export async function readTasks(limit: number, offset = 0): Promise<Task[]> {
  await awaitStartContexts();
  const query = DomainContextProvider.queryByType(ObjectType.TASK);
  return query.findWhereWithParentPath('/', new SpecificationBuilder().asSpecification(), {
    pagination: { limit, offset },
    sort,
  });
}
