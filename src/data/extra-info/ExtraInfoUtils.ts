import { TaskState } from '~/vocabulary/TaskState';
import { PaginationUtils } from '../core/specification/PaginationUtils';
import { ExtraInfoProvider } from './ExtraInfoProvider';
import type { ExtraInfos, TaskStateCounter } from './ExtraInfos';

type Identifiable = Readonly<{ id: string }>;

const STATES = [TaskState.OPENED, TaskState.COMPLETED, TaskState.VERIFIED];

/** What screens ask for the summaries beside their rows. */
export const ExtraInfoUtils = {
  /** For projects about which nothing is known. Read only. */
  emptyTaskStateCounter: STATES.map((state): TaskStateCounter => ({ state, count: 0 })) as readonly TaskStateCounter[],

  async getExtraInfos<Type extends keyof ExtraInfos>(
    entities: readonly Identifiable[],
    type: Type,
    includeChild = false,
  ): Promise<ExtraInfos[Type][]> {
    const ids = entities.map(({ id }) => id);
    return PaginationUtils.requestWithPagination(ids, (piece) =>
      ExtraInfoProvider.serviceByType(type).getExtraInfo(piece, includeChild),
    );
  },

  async getExtraInfoAsMap<Type extends keyof ExtraInfos>(
    entities: readonly Identifiable[],
    type: Type,
    includeChild = false,
  ): Promise<Map<string, ExtraInfos[Type]>> {
    const infos = await ExtraInfoUtils.getExtraInfos(entities, type, includeChild);
    return new Map(infos.map((info) => [info.id, info]));
  },

  getTaskStateCount: (counters: readonly TaskStateCounter[], state: TaskState): number =>
    counters.find((counter) => counter.state === state)?.count ?? 0,

  setTaskStateCount(counters: TaskStateCounter[], state: TaskState, count: number): void {
    const counter = counters.find((one) => one.state === state);
    if (counter) counter.count = count;
    else counters.push({ state, count });
  },

  getTaskStateCounterList(tasks: readonly { state?: unknown }[] = []): TaskStateCounter[] {
    return STATES.map((state) => ({ state, count: tasks.filter((task) => task.state === state).length }));
  },

  /** The tasks to which a generated document is attached. */
  async filterTasksByPrecept<Task extends Identifiable>(tasks: readonly Task[]): Promise<Task[]> {
    const infos = await ExtraInfoUtils.getExtraInfoAsMap(tasks, 'task');
    return tasks.filter(({ id }) => infos.get(id)?.hasReport);
  },
};
