/*
 * Builds a site with 20 project schedules and 20,000 issues, draws the page of schedule lines
 * once, and measures two things on it: setting the list anew, and the longest halt while changes
 * pour in. The site has to be installed, filled and logged in to before the page is drawn, and
 * both benches then share that one page. The counter of refreshes is also shared: the time tracker
 * raises it, and a burst resets and checks it.
 */
import { Broadcast } from '~/kernel/base/Broadcast';
import { trackTime } from '~/kernel/ports/trackTime';
import { fakeSite } from '~/offline-store/fakeSite.testing';
import { MsProjectTaskHelper } from '~/offline-store/ms-project/MsProjectTaskHelper';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import type { StoreItem } from '~/offline-store/storage/StoreItem';
import { dom } from '~/page-framework/dom/dom';
import { drawTemplate } from '~/page-framework/dom/drawTemplate';
import { registerTemplates } from '~/page-framework/dom/registerTemplates';
import { MspTaskListsClass } from '~/screens/projects/ms-project/MspTaskListsClass';
import { TemplateIndex } from '~/templates/TemplateIndex';
import { MspTasksEvents } from '~/vocabulary/events/entities/MspTasksEvents';
import type { Bench } from '../Bench.ts';
import { longestHalt } from '../longestHalt.ts';

const PROJECTS = 20;
const RECORDS = 10_000;
const TASKS = 20_000;
const EVENTS = 100;
const BURST_MS = 1000;
const SETTLED_MS = 600;
const DAY_MS = 86_400_000;

const { item } = fakeSite;
const perProject = RECORDS / PROJECTS;

/** Three levels deep, ten lines below each. */
function makeSchedule(project: number): StoreItem[] {
  const root = `all:project/p${project}:project`;
  return Array.from({ length: perProject }, (_, index) => {
    // Index 0 gives 100 and so the digits 2, 1, 1: line m0-2.1.1 below m0-2 and m0-2.1. Adding 1
    // makes each level count from 1 to 10 instead of 0 to 9. With 500 lines the first level runs
    // from 2 to 6.
    const digits = Array.from(String(index + 100), (digit) => Number(digit) + 1);
    const id = (depth: number) => `m${project}-${digits.slice(0, depth).join('.')}`;
    const path = [1, 2].map((depth) => `${id(depth)}:mspTask`).join('/');
    return item(`${root}/${path}/${id(3)}:mspTask`, {
      name: `Line ${index}`,
      outlinePosition: digits.join('.'),
      start: Date.now() + index * DAY_MS,
      finish: Date.now() + (index + 9) * DAY_MS,
      percentComplete: index % 100,
    });
  });
}

/**
 * The two upper levels, which the paths from makeSchedule name but which it doesn't create: 6 tops
 * and 60 lines below them in a project, 1320 in all.
 */
const parents = Array.from({ length: PROJECTS }, (_, project) =>
  [1, 2, 3, 4, 5, 6].flatMap((first) => [
    item(`all:project/p${project}:project/m${project}-${first}:mspTask`, { outlinePosition: `${first}` }),
    ...Array.from({ length: 10 }, (_each, second) =>
      item(`all:project/p${project}:project/m${project}-${first}:mspTask/m${project}-${first}.${second + 1}:mspTask`, {
        outlinePosition: `${first}.${second + 1}`,
      }),
    ),
  ]),
).flat();
const schedules = Array.from({ length: PROJECTS }, (_, project) => makeSchedule(project)).flat();
/** One in ten belongs to a task of a schedule. */
const tasks = Array.from({ length: TASKS }, (_, index) => {
  // 7919 shares no factor with 10,000, so the issues go through all schedule lines exactly twice,
  // in scattered order.
  const { id, ancestry } = schedules[(index * 7919) % RECORDS]!;
  // Keeps the path up to and including :PROJECT, which has 8 characters. The /m in the search
  // picks the project directly above a schedule line.
  const path = index % 10 ? ancestry!.slice(0, ancestry!.indexOf(':PROJECT/m') + 8) : `${ancestry}/${id}:MSPTASK`;
  return { id: `t${index}`, type: 'task', state: 'opened', ancestry: path };
});

fakeSite.install();
fakeSite.serve([
  item('all:project'),
  ...Array.from({ length: PROJECTS }, (_, project) => item(`all:project/p${project}:project`)),
  ...parents,
  ...schedules,
  ...tasks,
]);
await fakeSite.logInAgain();
registerTemplates(TemplateIndex);

let refreshes = 0;
trackTime.fill(({ name }) => void (refreshes += Number(name === 'msp-tasks')));
const lists = new MspTaskListsClass();
const page = drawTemplate('msp-task/msp-tasks').appendTo(dom(document.body));
lists.prepareContent(page);
lists.onShow();
// A page without its 50 rows would make the list look fast, so the module refuses to load.
if (page.find('.msp-row').length !== 50) throw new Error(`${page.find('.msp-row').length} rows`);

function lookUpEach(): string[] {
  const projectIds: string[] = [];
  for (const task of MspTasksCollection.items) {
    if (MsProjectTaskHelper.checkMspTaskAccess('mspTask.read', task)) {
      projectIds.push(MsProjectTaskHelper.getMspTaskProjectId(task));
    }
  }
  return projectIds;
}

/** Changes many tasks within a second, as a colleague's program might. */
async function burst(count: number): Promise<void> {
  refreshes = 0;
  for (let index = 0; index < count; index++) {
    const id = schedules[index]!.id;
    MspTasksCollection.updateItem({ id, percentComplete: Math.floor(Math.random() * 100) });
    Broadcast.trig(MspTasksEvents.onUpdated, { [id]: 2 });
    // Pauses of 10 ms spread 100 events over at least a second.
    await new Promise((resolve) => setTimeout(resolve, BURST_MS / EVENTS));
  }
  await new Promise((resolve) => setTimeout(resolve, SETTLED_MS));
  // A whole burst must end in a single refresh. With a count of 0 nothing changes, so there is
  // nothing to check and the call is just the final wait.
  if (count && refreshes !== 1) throw new Error(`${refreshes} refreshes`);
}

export const schedulesPage: Bench[] = [
  {
    name: `schedules: ${RECORDS} tasks filtered, counted, sorted, drawn`,
    limit: 150,
    maxRatio: 1 / 3,
    run: () => lists.setList(),
    baseline: {
      name: 'looking up project and right of each, for the list and for the counters',
      run: () => (lookUpEach(), lookUpEach(), lists.setList()),
    },
  },
  {
    name: `schedules: ${EVENTS} changes in a second, longest halt`,
    unit: 'ms',
    limit: 50,
    run: () => longestHalt(() => burst(EVENTS)),
    baseline: { name: 'the idle page', run: () => longestHalt(() => burst(0)) },
  },
];
