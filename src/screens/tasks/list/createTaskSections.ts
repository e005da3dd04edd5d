/*
 * Builds the three sections of a task list and gives each an online and an offline source. Within
 * a section, the presenter and both selections receive the same `settings` object, which
 * `changeSettings` alters in place. The filter processor, the place and the conditions are shared
 * by all sections.
 */
import { makeLogger } from '~/kernel/base/makeLogger';
import { TaskState } from '~/vocabulary/TaskState';
import { TaskFilterProcessor } from '../filters/TaskFilterProcessor';
import type { TaskConditions, TaskListSettings } from './BaseTaskSelection';
import { TaskOfflineSelection } from './TaskOfflineSelection';
import { TaskOnlineSelection } from './TaskOnlineSelection';
import { TaskSelectionPresenter } from './TaskSelectionPresenter';
import { TaskSelectionPriority } from './TaskSelectionPriority';

export interface TaskSectionsOptions {
  /** The path of the project, plan, sheet or other place whose tasks are listed. */
  place: () => Promise<string | undefined>;
  conditions?: TaskConditions;
  /** The first part of the loggers' names. */
  loggerPrefix: string;
}

export type TaskSections = ReadonlyMap<TaskState, TaskSelectionPresenter>;

/**
 * A `Map` keeps the order of insertion, so whoever walks through the sections meets them in this
 * order.
 */
const PRIORITIES = [
  [TaskState.OPENED, TaskSelectionPriority.HIGH],
  [TaskState.COMPLETED, TaskSelectionPriority.DEFAULT],
  [TaskState.VERIFIED, TaskSelectionPriority.LOW],
] as const;

/** Makes the sections of a task list, one for each state. */
export function createTaskSections({ place, conditions, loggerPrefix }: TaskSectionsOptions): TaskSections {
  const filterProcessor = new TaskFilterProcessor(makeLogger(`${loggerPrefix}-filter-processor`));
  return new Map(
    PRIORITIES.map(([state, priority]) => {
      // Made anew for each state, so that a search or filter in one section leaves the others
      // alone.
      const settings: TaskListSettings = { searchValue: '', filters: [] };
      const section = new TaskSelectionPresenter({
        getAncestry: place,
        priority,
        settings,
        online: new TaskOnlineSelection(filterProcessor, state, settings, conditions),
        offline: new TaskOfflineSelection(state, settings, conditions),
      });
      return [state, section];
    }),
  );
}
