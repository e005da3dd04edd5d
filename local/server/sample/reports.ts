/*
 * Makes the report templates and a history of reports spread evenly over the 90 days before today.
 * `makeReports` walks through `TURNS` by index, which settles the template, number prefix and
 * project of each report, while the same index picks its time, owner and tasks. Times are counted
 * back from the day of the call, so the newest report is one or two days old.
 */
import { ObjectType } from '~/vocabulary/ObjectType';
import { entityPath } from '../state/entityPath.ts';
import type { Item } from '../state/Item.ts';
import { nameReport } from '../reports/nameReport.ts';
import { idOf } from './idOf.ts';
import { users } from './people.ts';
import { projects } from './places.ts';
import { tasks } from './tasks.ts';

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;
const COUNT = 60;
const BUSY_COUNT = 5000;
const DAYS = 90;
const WORKING_HOURS = 9;
const TASKS_PER_REPORT = 3;

/**
 * Picked by position in `users`, skipping the third person, so the order there matters.
 */
const [admin, orlova, , clarke] = users.map(({ id }) => id);

/**
 * `fields` is spread last and so overrides the defaults, as the acts do with `isMultyTasks`.
 */
const template = (reportKind: string, name: string, fields: object = {}): Item => ({
  id: idOf(`report template ${name}`),
  type: ObjectType.REPORT_TEMPLATE,
  ancestry: '/',
  name,
  reportKind,
  isMultyTasks: true,
  fileName: `${name}.${reportKind === 'excel' ? 'xlsx' : 'docx'}`,
  ...fields,
});

const precept = template('word', 'Предписание об устранении', { reportType: 'prescription' });
const notice = template('word', 'Уведомление о недостатках', { reportType: 'notification' });
const summary = template('excel', 'Сводка замечаний');
const snagging = template('excel', 'Snagging list', { lang: 'en' });
const act = template('act', 'Акт устранения замечаний', { isMultyTasks: false });
const inspection = template('act', 'Акт осмотра', { isMultyTasks: false });

/** The documents come in this order, again and again. Snagging lists have no numbers. */
const TURNS: readonly [template: Item, prefix?: string][] = [
  ...([[summary, 'С-'], [notice, 'УВ-'], [act, 'А-'], [snagging]] as [Item, string?][]),
  ...([
    [precept, 'PR-'],
    [summary, 'С-'],
    [inspection, 'АО-'],
    [precept, 'PR-'],
  ] as [Item, string?][]),
];

function makeReports(count: number): Item[] {
  const today = new Date().setHours(8, 0, 0, 0);
  const found = tasks.filter(({ type, archivedDate }) => type === ObjectType.TASK && !archivedDate);
  const counts = new Map<Item, number>();
  return Array.from({ length: count }, (_, index) => {
    const [of, prefix] = TURNS[index % TURNS.length]!;
    // The count belongs to the template, not to the turn: `precept` stands at turns 4 and 7, so
    // indexes 4, 7 and 12 become PR-1, PR-2 and PR-3.
    counts.set(of, (counts.get(of) ?? 0) + 1);
    // With 60 reports index 1 gives day 1.5: 89 days ago, and half of the 9 hours after 8:00, so
    // 12:30.
    const day = (index * DAYS) / count;
    // In the order of their numbers: the app counts on from the newest.
    const createdDate = today - (DAYS - Math.floor(day)) * DAY_MS + Math.floor((day % 1) * WORKING_HOURS * HOUR_MS);
    const number = prefix ? `${prefix}${counts.get(of)}` : '';
    // Starts again from the first tasks when they run out; near the end the slice may hold fewer
    // than three. Without tasks the remainder is NaN and the slice is empty.
    const first = (index * TASKS_PER_REPORT) % found.length;
    return {
      id: idOf(`report ${index}`),
      type: ObjectType.REPORT,
      ancestry: entityPath(of === snagging ? projects.quay : projects.riverside),
      name: nameReport(of, number),
      number,
      reportDate: new Date(createdDate).setUTCHours(0, 0, 0, 0),
      templateId: of.id,
      reportType: of.reportType,
      owner: [orlova, clarke, admin][index % 3],
      createdDate,
      status: 'NORMAL',
      taskIds: found.slice(first, first + TASKS_PER_REPORT).map(({ id }) => id),
    };
  });
}

/** The templates, and what three people have made of them in three months. */
export const makeSampleReports = (isBusy: boolean): Item[] => [
  ...TURNS.map(([of]) => of),
  ...makeReports(isBusy ? BUSY_COUNT : COUNT),
];
