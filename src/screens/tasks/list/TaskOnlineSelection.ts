import type { Specification } from '~/data/core/Specification';
import { SpecificationBuilder } from '~/data/core/SpecificationBuilder';
import type { Task } from '~/entities/task/Task';
import type { Page } from '~/components/view-models/pagedList';
import type { TaskFilterProcessor } from '../filters/TaskFilterProcessor';
import { BaseTaskSelection } from './BaseTaskSelection';

/** Asks the server, which searches, filters, sorts and pages. */
export class TaskOnlineSelection extends BaseTaskSelection {
  constructor(
    private readonly filterProcessor: Pick<TaskFilterProcessor, 'processFilters'>,
    ...common: ConstructorParameters<typeof BaseTaskSelection>
  ) {
    super(...common);
  }

  getTasks(parentPath: string, page: Page): Promise<Task[]> {
    return this.read(parentPath, this.getSpecification(), { pagination: page, sort: this.getSortOptions() });
  }

  getTasksWithoutQueryParams(parentPath: string): Promise<Task[]> {
    return this.read(parentPath, this.getSpecification());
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
