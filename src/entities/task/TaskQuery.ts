import { EntityMapper } from '~/data/core/entity/EntityMapper';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import { Query } from '~/data/core/specification/Query';
import type { ReadOptions } from '~/data/core/ReadOptions';
import type { Specification } from '~/data/core/specification/Specification';
import type { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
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
