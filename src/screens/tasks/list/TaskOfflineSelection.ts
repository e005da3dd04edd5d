import { makePauses } from '~/kernel/async/makePauses';
import { Helper } from '~/kernel/Helper';
import { EmptyAndSpecification } from '~/data/core/queryTokens';
import type { ReadOptions } from '~/data/core/ReadOptions';
import { SpecificationBuilder } from '~/data/core/SpecificationBuilder';
import { ExtraInfoUtils } from '~/data/extra-info/ExtraInfoUtils';
import type { Task } from '~/entities/task/Task';
import type { Page } from '~/components/view-models/pagedList';
import { IsTaskFiltered } from '../filters/IsTaskFiltered';
import { TaskFiltersType } from '../filters/TaskFiltersType';
import { BaseTaskSelection } from './BaseTaskSelection';

/** Reads all tasks of the state from the phone's database, then searches, filters and pages here. */
export class TaskOfflineSelection extends BaseTaskSelection {
  private tasks: readonly Task[] = [];

  /** Further pages come from memory. */
  async getTasks(parentPath: string, { offset, limit }: Page): Promise<Task[]> {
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
    const tasks = await this.filter(await this.query().findWhereWithParentPath(parentPath, specification, options));
    const needsPrecept = this.settings.filters.some(({ key }) => key === TaskFiltersType.HAVE_PRECEPT);
    return needsPrecept ? ExtraInfoUtils.filterTasksByPrecept(tasks) : tasks;
  }

  private async filter(tasks: readonly Task[]): Promise<Task[]> {
    const { searchValue, filters } = this.settings;
    const given = Object.fromEntries(filters.map(({ key, value }) => [key, value]));
    const values = { ...given, titleOrCode: searchValue };
    const conditions = Object.entries(this.conditions) as [keyof Task, string][];
    const pause = makePauses();
    const passed: Task[] = [];
    for (const task of tasks) {
      const isWanted = conditions.every(([field, value]) => task[field] === value);
      if (isWanted && (await IsTaskFiltered(task, values))) passed.push(task);
      await pause();
    }
    return passed;
  }
}
