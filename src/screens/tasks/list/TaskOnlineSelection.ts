import type { Specification } from '~/data/core/Specification';
import { SpecificationBuilder } from '~/data/core/SpecificationBuilder';
import type { Task } from '~/entities/task/Task';
import { AppStore } from '~/offline-store/store/AppStore';
import type { Page } from '~/components/view-models/pagedList';
import type { TaskFilterProcessor } from '../filters/TaskFilterProcessor';
import { BaseTaskSelection } from './BaseTaskSelection';
import { countNear } from './countNear';

/** Asks the server, which searches, filters, sorts and pages. */
export class TaskOnlineSelection extends BaseTaskSelection {
  private lastCount?: { question: string; count: number };

  constructor(
    private readonly filterProcessor: Pick<TaskFilterProcessor, 'processFilters'>,
    ...common: ConstructorParameters<typeof BaseTaskSelection>
  ) {
    super(...common);
  }

  async getTasks(parentPath: string, page: Page): Promise<Task[]> {
    const specification = this.getSpecification();
    if (!this.canMatch(specification)) return [];
    const options = { pagination: page, sort: this.getSortOptions() };
    return this.query().findWhereWithParentPath(parentPath, specification, options);
  }

  /** Downloads all tasks only if their number is not known or has changed much: the counters follow every event. */
  async countTasks(parentPath: string): Promise<number> {
    const specification = this.getSpecification();
    if (!this.canMatch(specification)) return 0;
    const { searchValue, filters } = this.settings;
    const question = JSON.stringify([parentPath, searchValue, filters, AppStore.getMode()]);
    const ask = (pagination?: Page) =>
      this.query().countWhereWithParentPath(parentPath, specification, pagination && { pagination });
    const hasTaskAt = async (offset: number) => (await ask({ offset, limit: 1 })) > 0;
    const isKnown = this.lastCount?.question === question;
    const count = (isKnown ? await countNear(this.lastCount!.count, hasTaskAt) : undefined) ?? (await ask());
    this.lastCount = { question, count };
    return count;
  }

  private getSpecification(): Specification {
    const { searchValue, filters } = this.settings;
    const builder = new SpecificationBuilder().field('state').equals(this.name);
    for (const [field, value] of Object.entries(this.conditions)) builder.field(field).equals(value);
    if (searchValue) builder.field('titleOrCode').contains(searchValue);
    if (filters.length) builder.addSpecification(this.filterProcessor.processFilters(filters));
    return builder.asSpecification();
  }
}
