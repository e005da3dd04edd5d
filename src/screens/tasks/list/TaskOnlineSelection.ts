/*
 * Turns the conditions, the search text and the filters into one specification, and puts it to the
 * server for pages and for the counter alike. `canMatch` can end both calls before a request is
 * made. The counter keeps its last answer together with the question it belongs to, which gives
 * `countItems` a number to start from.
 */
import { onEvents } from '~/kernel/base/onEvents';
import type { Specification } from '~/data/core/specification/Specification';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import type { Task } from '~/entities/task/Task';
import { AppStore } from '~/offline-store/store/AppStore';
import type { Page } from '~/components/lists/pagedList';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import type { TaskFilterProcessor } from '../filters/TaskFilterProcessor';
import { BaseTaskSelection } from './BaseTaskSelection';
import { countItems } from './countItems';

/** Asks the server, which searches, filters, sorts and pages. */
export class TaskOnlineSelection extends BaseTaskSelection {
  private lastCount?: { question: string; count: number };

  constructor(
    private readonly filterProcessor: Pick<TaskFilterProcessor, 'processFilters'>,
    ...common: ConstructorParameters<typeof BaseTaskSelection>
  ) {
    super(...common);
    onEvents(CalverinEvents.onLogout, () => {
      this.lastCount = undefined;
      // Emptied in place, so that whoever holds the same object sees the change. The sort order
      // and the grouping stay as they are.
      Object.assign(this.settings, { searchValue: '', filters: [] });
    });
  }

  async getTasks(parentPath: string, page: Page): Promise<Task[]> {
    const specification = this.getSpecification();
    if (!this.canMatch(specification)) return [];
    const options = { pagination: page, sort: this.getSortOptions() };
    return this.query().findWhereWithParentPath(parentPath, specification, options);
  }

  async countTasks(parentPath: string): Promise<number> {
    const specification = this.getSpecification();
    if (!this.canMatch(specification)) return 0;
    const { searchValue, filters } = this.settings;
    // A number is reused only for the same place, search, filters and mode. The sort order is left
    // out, since it does not change how many tasks match.
    const question = JSON.stringify([parentPath, searchValue, filters, AppStore.getMode()]);
    const countPage = (pagination: Page) =>
      this.query().countWhereWithParentPath(parentPath, specification, { pagination });
    // Only a hint: with 3000, `countItems` asks at offsets 2999 and 3000, and searches on if the
    // end is no longer there.
    const last = this.lastCount?.question === question ? this.lastCount.count : undefined;
    const count = await countItems(countPage, last);
    // Reached only after a successful count, so a failure keeps the earlier answer.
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
