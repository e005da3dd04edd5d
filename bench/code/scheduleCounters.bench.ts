import { ProjectTasks } from '~/offline-store/collections/ProjectTasks';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import type { Bench } from '../Bench.ts';

const LINES = 10_000;
const ISSUES = 300_000;
const PROJECT = '/p:PROJECT';

MspTasksCollection.setNewList(Array.from({ length: LINES }, (_, index) => ({ id: `m${index}`, ancestry: PROJECT })));
/** One in ten belongs to a task of a schedule. */
ProjectTasks.setNewList(
  Array.from({ length: ISSUES }, (_, index) => ({
    id: `t${index}`,
    state: 'opened',
    ancestry: index % 10 ? PROJECT : `${PROJECT}/m${(index / 10) % LINES}:MSPTASK`,
  })),
);

function count(): void {
  MspTasksCollection.updateTaskCounters.immediately = true;
  MspTasksCollection.updateTaskCounters();
  const { openedTasks } = MspTasksCollection.getItemById('m0')!;
  if (openedTasks !== ISSUES / 10 / LINES) throw new Error(`${openedTasks} issues`);
}

function countInAll(): Map<unknown, number> {
  const counts = new Map<unknown, number>();
  ProjectTasks.walkInTasks(({ parentId, parentType }) => {
    if (parentType === 'mspTask') counts.set(parentId, (counts.get(parentId) ?? 0) + 1);
  });
  return counts;
}

export const scheduleCounters: Bench[] = [
  {
    name: `schedules: counters after an event, ${ISSUES} issues`,
    limit: 10,
    maxRatio: 1 / 2,
    run: count,
    baseline: { name: 'a pass over all issues', run: countInAll },
  },
];
