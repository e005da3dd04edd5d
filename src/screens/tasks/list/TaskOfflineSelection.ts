/*
 * Serves a task list from the phone's own copy. The database narrows the tasks by state; the fixed
 * conditions, the filters and the search text are applied in memory by `readFiltered`. A request
 * at offset 0 refreshes the kept array, and larger offsets are only cut from it, so the first page
 * has to be read before the others. The counter reads anew and leaves that array alone.
 */
import { Helper } from '~/kernel/Helper';
import { EmptyAndSpecification } from '~/data/core/specification/queryTokens';
import type { ReadOptions } from '~/data/core/ReadOptions';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import type { Task } from '~/entities/task/Task';
import type { Page } from '~/components/lists/pagedList';
import { filterTasks } from '../filters/filterTasks';
import { BaseTaskSelection } from './BaseTaskSelection';

/** Reads all tasks of the state from the phone's database, then searches, filters and pages here. */
export class TaskOfflineSelection extends BaseTaskSelection {
  private tasks: readonly Task[] = [];

  /** Further pages come from memory. */
  async getTasks(parentPath: string, { offset, limit }: Page): Promise<Task[]> {
    // Pages after the first come from one snapshot, so a change in the database cannot make them
    // overlap or leave a gap.
    if (!offset) {
      const everything = { limit: 0, offset: 0 };
      this.tasks = await this.readFiltered(parentPath, { pagination: everything, sort: this.getSortOptions() });
    }
    return this.tasks.slice(offset, offset + limit);
  }

  async countTasks(parentPath: string): Promise<number> {
    return (await this.readFiltered(parentPath)).length;
  }

  private async readFiltered(parentPath: string, options?: ReadOptions): Promise<Task[]> {
    const builder = new SpecificationBuilder();
    if (Helper.isNative) builder.addSpecification(EmptyAndSpecification());
    const specification = builder.field('state').equals(this.name).asSpecification();
    const tasks = await this.query().findWhereWithParentPath(parentPath, specification, {
      ...options,
      fromCopy: true,
    });
    const conditions = Object.entries(this.conditions) as [keyof Task, string][];
    const { searchValue, filters } = this.settings;
    // If two filters share a key, the later one wins.
    const values = Object.fromEntries(filters.map(({ key, value }) => [key, value]));
    return filterTasks(
      tasks.filter((task) => conditions.every(([field, value]) => task[field] === value)),
      { ...values, titleOrCode: searchValue },
    );
  }
}
