/*
 * Fills two collections with schedule lines and issues, then times refreshing the counters of
 * opened issues on the lines, once for each of a run of events. The baseline walks through all
 * issues for each event and tallies them by parent. The collections are filled as the module
 * loads, so both sides read the same data.
 */
import { ProjectTasks } from '~/offline-store/collections/ProjectTasks';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import type { Bench } from '../Bench.ts';

const LINES = 10_000;
const ISSUES = 300_000;
const EVENTS = 20;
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

const repeat = (work: () => unknown) => {
  for (let event = 0; event < EVENTS; event++) work();
};

function count(): void {
  // The counter is read right after the call, so the counting must not be put off.
  MspTasksCollection.updateTaskCounters.immediately = true;
  MspTasksCollection.updateTaskCounters();
  const { openedTasks } = MspTasksCollection.getItemById('m0')!;
  // 30,000 issues on 10,000 lines make 3 for each: 0, 100,000 and 200,000 fall on m0.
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
    name: `schedules: counters after ${EVENTS} events, ${ISSUES} issues`,
    limit: 100,
    maxRatio: 1 / 2,
    run: () => repeat(count),
    baseline: { name: 'a pass over all issues for each', run: () => repeat(countInAll) },
  },
];
