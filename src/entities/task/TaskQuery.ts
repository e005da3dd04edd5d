import { EntityMapper } from '~/data/core/EntityMapper';
import type { PlainItem } from '~/data/core/PlainItem';
import { Query } from '~/data/core/Query';
import type { ReadOptions } from '~/data/core/ReadOptions';
import type { Specification } from '~/data/core/Specification';
import type { TypedIdentifiable } from '~/data/core/TypedIdentifiable';
import type { Task } from './Task';
import { TaskFilterMap } from './TaskFilterMap';

export class TaskQuery extends Query<Task> {
  findWhereWithParentPath(path: string, specification: Specification, options?: ReadOptions): Promise<Task[]> {
    return this.repository.findWhereWithParentPath(path, specification, options);
  }

  countWhereWithParentPath(path: string, specification: Specification, options?: ReadOptions): Promise<number> {
    return this.repository.countWhereWithParentPath(path, specification, options);
  }

  /** The values available for filter `name` among the tasks that match `specification`. */
  async getItemsForFilter(
    name: string,
    specification: Specification,
    options?: ReadOptions,
  ): Promise<(TypedIdentifiable | PlainItem)[]> {
    const items = await this.repository.getItemsForFilter(name, specification, options);
    const itemClass = TaskFilterMap[name];
    return itemClass ? EntityMapper.toDomainEntities(itemClass, items) : items;
  }
}
