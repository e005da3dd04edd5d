import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Filter } from '~/data/core/specification/FilterProcessor';
import { Sort } from '~/data/core/specification/Sort';
import type { Specification } from '~/data/core/specification/Specification';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import type { Task } from '~/entities/task/Task';
import type { Page } from '~/components/lists/pagedList';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { TaskState } from '~/vocabulary/TaskState';
import { RemarksGroupType } from './RemarksGroupType';

/** Fields that every task of a list has with these values, whatever the user chooses. */
export type TaskConditions = Readonly<Partial<Record<keyof Task, string>>>;

/** What the user asks a task list for. The sections of a list share one. */
export interface TaskListSettings {
  searchValue: string;
  filters: readonly Filter[];
  sort?: Sort;
  groupingMode?: RemarksGroupType;
}

const BY_PROJECT = Sort.asc('projectsPath');

/** Reads the tasks of one state below a place. */
export abstract class BaseTaskSelection {
  constructor(
    readonly name: TaskState,
    protected readonly settings: TaskListSettings,
    protected readonly conditions: TaskConditions = {},
  ) {}

  abstract getTasks(parentPath: string, page: Page): Promise<Task[]>;

  /** Counts all tasks, also those that no page has shown yet. */
  abstract countTasks(parentPath: string): Promise<number>;

  getSortOptions(): Sort[] {
    const { sort, groupingMode } = this.settings;
    const byProject = groupingMode === RemarksGroupType.ON ? [BY_PROJECT] : [];
    if (sort?.field === 'important') return [sort, ...byProject, Sort.asc('createdDate')];
    return sort ? [...byProject, sort] : byProject;
  }

  protected query() {
    return DomainContextProvider.queryByType(ObjectType.TASK);
  }

  /** False if a filter asks for another state. */
  protected canMatch(specification: Specification): boolean {
    return SpecificationUtils.extractParamsFromSpecification(specification).every(
      ({ fieldName, value }) => fieldName !== 'state' || value === this.name,
    );
  }
}
