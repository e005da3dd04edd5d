import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect, type Connection } from '../../local/server/http/connect.ts';
import { entityPath } from '../../local/server/state/entityPath.ts';
import type { Item } from '../../local/server/state/Item.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { organizations } from '../../local/server/sample/people.ts';
import { projects, sheets } from '../../local/server/sample/places.ts';
import { categories } from '../../local/server/sample/references.ts';
import type { PublicApi } from '../../src/drawing-core/engine/PublicApi.ts';
import type { TaskFigureData } from '../../src/viewer/tasks/TaskFigureData.ts';
import { assignRole } from '../steps/assignRole.ts';
import { awaitSync, setFlightMode } from '../steps/flightMode.ts';
import { openApp, Space } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { countTraffic, holdBack, waitUntilQuiet } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { awaitSheet } from '../steps/planEditor.ts';
import { addressOf, answer, notice } from '../steps/projectPages.ts';

type Editor = typeof window & { fenPoint: PublicApi };

const SCREENS = [
  { screen: { locale: 'en', width: 1440, as: 'clarke' }, important: 'Important first', grouped: 'Grouped by project' },
  {
    screen: { locale: 'ru', width: 390, touch: true, as: 'orlova' },
    important: 'Сначала важные',
    grouped: 'По объектам',
  },
] as const;

const STATES = ['opened', 'completed', 'verified'] as const;

const tasksOf = (project: Item) => addressOf('project-remarks', project);
const section = (page: Page, state: string) => page.locator(`.task-section[data-state=${state}]`);
const codes = (page: Page, state: string) =>
  expect.poll(() => section(page, state).locator('.task-code').allTextContents());
const counts = (page: Page) => expect.poll(() => page.locator('.remark-groups .count-indicator').allTextContents());

/** What the server answers to a query of the tests' own, as the codes that the cards show. */
async function find(server: Connection, place: Item, query: string): Promise<string[]> {
  const found = await server.read(`/task/find?parentPath=${entityPath(place)}&limit=0&${query}`);
  return found.map(({ code }) => String(code));
}

async function choose(page: Page, select: string, option: string): Promise<void> {
  await tap(page.locator(`${select} .button-with-icon`));
  await tap(page.locator(select).getByRole('option', { name: option }));
}

async function showMore(page: Page, state: string, times: number): Promise<void> {
  const cards = section(page, state).locator('.task-card');
  for (let shown = await cards.count(); times > 0; times--) {
    // Names that arrive after the tasks make the cards higher, and move the button.
    await rest(page);
    await section(page, state).locator('.task-more button').click();
    await expect.poll(() => cards.count()).toBe((shown += 50));
  }
}

test.each(SCREENS)('among thousands of tasks none is missing or doubled: $screen.locale', async (texts) => {
  const space = new Space({ isBusy: true });
  const { page } = await openApp({ ...texts.screen, space, at: tasksOf(projects.riverside) });
  const server = await connect(space.url, texts.screen.as);
  const newest = (state: string) => find(server, projects.riverside, `state=${state}&sort=createdDate:cba`);
  const all = await Promise.all(STATES.map(newest));
  await counts(page).toEqual(all.map(({ length }) => String(length)));

  await tap(page.locator('.state-completed'));
  await tap(page.locator('.state-verified'));
  for (const [index, state] of STATES.entries()) await codes(page, state).toEqual(all[index]!.slice(0, 50));
  await showMore(page, 'opened', 2);
  await codes(page, 'opened').toEqual(all[0]!.slice(0, 150));
  // On paper, a header that stays in place would cover the first task of each page.
  await page.emulateMedia({ media: 'print' });
  expect((await page.locator('.page-project-remarks .n-fixed').boundingBox())!.y).toBeLessThan(0);
  await page.emulateMedia({ media: null });

  // The last open section cannot be closed.
  for (const state of STATES) await tap(page.locator(`.state-${state}`));
  await codes(page, 'verified').toEqual(all[2]!.slice(0, 50));
  await expect.poll(() => page.locator('.task-section').count()).toBe(1);

  await choose(page, '.select-sort-type', texts.important);
  await choose(page, '.select-grouping-type', texts.grouped);
  const order = 'state=verified&sort=important:cba&sort=projectsPath:abc&sort=createdDate:abc';
  const sorted = await find(server, projects.riverside, order);
  await codes(page, 'verified').toEqual(sorted.slice(0, 50));
  await showMore(page, 'verified', 2);
  await codes(page, 'verified').toEqual(sorted.slice(0, 150));
  // A project goes on over the end of a page.
  const titles = await page.locator('.task-project').allTextContents();
  expect(titles.filter((title, index) => title === titles[index - 1])).toEqual([]);
  await rest(page);

  // The order brings in a task from beyond the shown pages.
  const query = `/task/find?parentPath=${entityPath(projects.riverside)}&${order}&offset=500&limit=1`;
  const [beyond] = await server.read(query);
  const patch = [{ op: 'add', path: '/important', value: true }];
  await server.send('PATCH', '/nrs/task', { ids: [beyond!.id], patch });
  await page.locator(`#item-${String(beyond!.id)}`).waitFor();
});

const DAY_MS = 86_400_000;
const midnight = new Date().setHours(0, 0, 0, 0);
const [day, month, year] = [new Date().getDate(), new Date().getMonth(), new Date().getFullYear()];
const monday = new Date(year, month, day - ((new Date().getDay() + 6) % 7)).getTime();
const dotted = new Date().toLocaleDateString('de-DE', { day: '2-digit', month: '2-digit', year: 'numeric' });
const TODAY = `button.kdp-day-item >> nth=${day - 1}`;
const THIS_MONTH = `button.kdp-month-item >> nth=${month}`;
const between = (start: number, end: number) => `createdDate.gte=${start}&createdDate.lte=${end}`;

/** The rows to tap in the popup, what to pick there, the chip's value, and the same question to the server. */
type FilterCase = readonly [rows: string, pick: string, value: string | RegExp, query: string];

const CREATED_FROM: FilterCase = ['Dates / Created from', TODAY, dotted, `createdDate.gte=${midnight}`];
const CREATED_UNTIL: FilterCase = ['Dates / Created until', TODAY, dotted, `createdDate.lte=${midnight + DAY_MS - 1}`];
const DUE_FROM: FilterCase = ['Dates / Due from', TODAY, dotted, `dueDate.gte=${midnight}`];
const DUE_UNTIL: FilterCase = ['Dates / Due until', TODAY, dotted, `dueDate.lte=${midnight + DAY_MS - 1}`];
const CREATED_TODAY: FilterCase = ['Dates / Created today', '', '', between(midnight, midnight + DAY_MS - 1)];
const WEEK: FilterCase = [
  'Dates / Created in the week',
  TODAY,
  /^[.\d]+ - [.\d]+$/,
  between(monday, monday + 7 * DAY_MS - 1),
];
const MONTH: FilterCase = [
  'Dates / Created in the month',
  THIS_MONTH,
  / \d{4}$/,
  between(+new Date(year, month), +new Date(year, month + 1) - 1),
];
const flag = (rows: string, query: string): FilterCase => [rows, '', '', query];
const pick = (rows: string, text: string, query: string): FilterCase => [rows, `text=${text}`, text, query];

/** The filters of one line are set together. */
const FILTERS: readonly (readonly (readonly FilterCase[])[])[] = [
  [
    [CREATED_FROM, DUE_FROM],
    [CREATED_UNTIL, DUE_UNTIL],
    [CREATED_TODAY, flag('Important', 'important=true')],
    [WEEK, flag('Marked in the drawing', 'onPlan=true')],
    [MONTH, flag('Reopened', 'isReopened=true')],
    [flag('Overdue / Overdue today', `dueDate.lt=${midnight}&state=opened`)],
    [flag('With a precept', 'havePrecept=true')],
  ],
  [
    [
      ['Document date / Document from', TODAY, dotted, `reportDate.gte=${midnight}`],
      ['Document date / Document until', TODAY, dotted, `reportDate.lte=${midnight + DAY_MS - 1}`],
    ],
    [flag('Overdue / Verified late', 'overDueActualCompleteDate=true')],
    [flag('Empty fields / Without a title', 'noTitle=true'), pick('Categories', 'No category', 'noCategories=true')],
    [
      pick(`Organizations / Contractor's`, 'Монолит-Сервис', `assignUserOrg=${organizations[1]!.id}`),
      pick(`Organizations / Responsible person's`, 'СтройГрад', `ownerOrg=${organizations[0]!.id}`),
    ],
    [
      pick('Responsible', 'James Clarke', `owner=${idOf('clarke@inspect.example')}`),
      pick('Contractor', 'Игорь Петров', `assignUser=${idOf('petrov@monolit.example')}`),
    ],
    [
      pick('Contractor', 'Nobody assigned', 'noAssignUser=true'),
      pick('Categories', 'Полы', `categories=${categories.floors.id}`),
    ],
    [pick('Observer', 'Марина Орлова', `userAttention=${idOf('orlova@stroygrad.example')}`)],
  ],
];

test.each(FILTERS.map((rounds) => ({ first: rounds[0]![0]![0], rounds })))(
  'chips, cards and counters agree, from "$first" on',
  async ({ rounds }) => {
    const { page, space } = await openApp({ as: 'admin', at: tasksOf(projects.riverside) });
    const server = await connect(space.url, 'admin');
    const popup = page.locator('.page-filter-popup');
    const apply = () => tap(popup.locator('.apply-me'));
    await codes(page, 'opened').not.toEqual([]);
    await tap(page.locator('.state-completed'));
    await tap(page.locator('.state-verified'));
    for (const filters of rounds) {
      await tap(page.locator('.filter-add'));
      for (const [path, value] of filters) {
        const rows = path.split(' / ');
        for (const row of rows) await tap(popup.getByRole('button', { name: row }));
        if (value) await tap(popup.locator('.value-getter').locator(value));
        // Back to the first list.
        for (let level = value ? 0 : 1; level < rows.length; level++) await apply();
      }
      await apply();

      const chips = page.locator('.filter-label-container');
      await expect.poll(() => chips.count()).toBe(filters.length);
      for (const [, , value] of filters) {
        if (value) await chips.locator('.filter-label-value').filter({ hasText: value }).first().waitFor();
      }
      const query = filters.map((filter) => filter[3]).join('&');
      const found = await Promise.all(
        STATES.map((state) => find(server, projects.riverside, `sort=createdDate:cba&${query}&state=${state}`)),
      );
      // A filter for open tasks leaves the other sections empty.
      if (query.includes('state=opened')) found.fill([], 1);
      await counts(page).toEqual(found.map(({ length }) => String(length)));
      for (const [index, state] of STATES.entries()) await codes(page, state).toEqual(found[index]);
      for (const _ of filters) await tap(chips.locator('.filter-label-remove').first());
    }
  },
);

test('filters outlive a reload, and "today" is the day of the reload', async () => {
  const { page, space } = await openApp({ as: 'admin', at: tasksOf(projects.riverside), clock: true });
  const asked = async () => (await space.requests('GET /nrs/task/find')).at(-1)?.query;
  const chips = () => expect.poll(() => page.locator('.filter-label-type').allTextContents());
  await tap(page.locator('.filter-add'));
  for (const row of ['Dates', 'Created today']) await tap(page.getByRole('button', { name: row }));
  await tap(page.locator('.apply-me'));
  await tap(page.getByRole('button', { name: 'Important', exact: true }));
  await tap(page.locator('.apply-me'));
  await chips().toEqual(['Created today', 'Important']);
  await expect.poll(asked).toMatchObject({ 'createdDate.gte': [String(midnight)] });

  await page.clock.fastForward(DAY_MS);
  await page.reload();
  await chips().toEqual(['Created today', 'Important']);
  await expect.poll(asked).toMatchObject({ 'createdDate.gte': [String(midnight + DAY_MS)] });
});

test('a contractor starts with his own tasks, in each project anew; names are shown as they are written', async () => {
  const NAME = 'A & B <i>';
  const space = new Space();
  const admin = await connect(space.url, 'admin');
  const rename = (type: string, id: string, field: string) =>
    admin.send('PATCH', `/nrs/${type}`, { ids: [id], patch: [{ op: 'add', path: `/${field}`, value: NAME }] });
  const [first] = await admin.read(`/task/find?parentPath=${entityPath(projects.house1)}&limit=1&state=opened`);
  await rename('task', String(first!.id), 'title');
  await rename('project', projects.sectionA.id, 'name');
  await rename('user', idOf('petrov@monolit.example'), 'name');

  const { page } = await openApp({
    as: 'petrov',
    space,
    at: tasksOf(projects.house1),
    locale: 'ru',
    width: 390,
    touch: true,
  });
  const chip = page.locator('.filter-label-container');
  const own = await find(
    admin,
    projects.house1,
    `assignUser=${idOf('petrov@monolit.example')}&state=opened&sort=createdDate:cba`,
  );
  await codes(page, 'opened').toEqual(own);
  await expect.poll(() => chip.textContent()).toContain('Я');
  const [free] = await admin.read(
    `/task/find?parentPath=${entityPath(projects.house1)}&state=opened&noAssignUser=true`,
  );
  const assignment = { op: 'add', path: '/assignUsers', value: [idOf('petrov@monolit.example')] };
  await admin.send('PATCH', '/nrs/task', { ids: [free!.id], patch: [assignment] });
  await page.locator(`#item-${String(free!.id)}`).waitFor();
  await tap(chip.locator('.filter-label-remove'));
  await codes(page, 'opened').toEqual(await find(admin, projects.house1, 'state=opened&sort=createdDate:cba'));
  // Both parts of the building have tasks of the same titles.
  const places = page.locator('.task-place');
  for (const part of [NAME, 'Секция Б']) await places.getByText(part, { exact: true }).first().waitFor();
  await choose(page, '.select-grouping-type', 'По объектам');
  await page.locator('.task-project').getByText(NAME, { exact: true }).waitFor();
  await expect.poll(() => places.count()).toBe(0);
  await page.locator('.task-name').getByText(NAME, { exact: true }).waitFor();
  await page.locator('.task-people').getByText(NAME, { exact: true }).first().waitFor();

  // While the next project is read, neither the tasks nor the counts of the former one stand under its name.
  const answers = await holdBack(page, /\/(nrs|platform)\//);
  await goTo(page, tasksOf(projects.parking));
  await page.getByRole('heading', { name: 'Подземный паркинг' }).waitFor();
  await expect.poll(() => page.locator('.task-card').count()).toBe(0);
  await counts(page).toEqual(['', '', '']);
  answers.release();
  await chip.waitFor();

  // Where he is no contractor, he begins with everything.
  await assignRole(space, 'Inspectors', projects.quay, ['petrov']);
  await goTo(page, tasksOf(projects.quay));
  await codes(page, 'opened').toEqual(expect.arrayContaining(await find(admin, projects.quay, 'state=opened')));
});

test('the list follows what colleagues do, and a task is archived from it', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: tasksOf(projects.sectionA), locale: 'ru', width: 390 });
  const colleague = await connect(space.url, 'clarke');
  const card = page.locator('.task-card').first();
  await card.waitFor();
  const [first] = await colleague.read(
    `/task/find?parentPath=${entityPath(projects.sectionA)}&state=opened&sort=createdDate:cba&limit=1`,
  );
  const change = (path: string, value: unknown) =>
    colleague.send('PATCH', '/nrs/task', { ids: [first!.id], patch: [{ op: 'add', path, value }] });
  const opened = (await find(colleague, projects.sectionA, 'state=opened')).length;
  await counts(page).toEqual([String(opened), expect.any(String), expect.any(String)]);
  // The second change comes while the list still reads the first one.
  await change('/title', 'Новое название');
  await change('/important', true);
  await card.getByText('Новое название', { exact: true }).waitFor();
  await card.locator('.task-important').waitFor();
  await change('/ancestry', entityPath(projects.sectionB));
  await page.getByText('Новое название').waitFor({ state: 'detached' });
  await change('/ancestry', entityPath(projects.sectionA));
  await page.getByText('Новое название').waitFor();
  await change('/state', 'completed');
  await page.getByText('Новое название').waitFor({ state: 'detached' });
  await counts(page).toEqual([String(opened - 1), expect.any(String), expect.any(String)]);

  // A state that is chosen while a project is read is shown for the one on which the user ends.
  const answers = await holdBack(page, /\/(nrs|platform)\//);
  await goTo(page, tasksOf(projects.parking));
  await page.getByRole('heading', { name: 'Подземный паркинг' }).waitFor();
  await tap(page.locator('.state-completed'));
  await page.locator('.select-sort-type').waitFor();
  await goTo(page, tasksOf(projects.sectionA));
  await page.getByRole('heading', { name: 'Секция А' }).waitFor();
  answers.release();
  await codes(page, 'completed').toEqual(
    await find(colleague, projects.sectionA, 'state=completed&sort=createdDate:cba'),
  );
  await tap(page.locator('.state-completed'));

  const name = await card.locator('.task-name').textContent();
  const archive = async () => {
    await tap(card.locator('.task-menu button'));
    await tap(page.getByRole('menuitem', { name: 'Архивировать' }));
    await page.getByRole('dialog').filter({ hasText: name! }).getByRole('button', { name: 'Архивировать' }).click();
  };
  await space.setFaults({ match: 'DELETE /nrs/task', nth: 1, refuse: 129 });
  await archive();
  await notice(page, 'Не удалось архивировать замечание').waitFor();
  await expect.poll(() => card.locator('.task-name').textContent()).toBe(name);
  await archive();
  await page.getByText(name!, { exact: true }).waitFor({ state: 'detached' });
  await counts(page).toEqual([String(opened - 2), expect.any(String), expect.any(String)]);
});

test.each(SCREENS)('archived tasks are selected, restored and erased: $screen.locale', async ({ screen }) => {
  const isEnglish = screen.locale === 'en';
  const text = (russian: string, english: string) => (isEnglish ? english : russian);
  const space = new Space();
  const admin = await connect(space.url, 'admin');
  const patch = [{ op: 'add', path: '/lang', value: screen.locale }];
  await admin.send('PATCH', '/nrs/user', { ids: [admin.userId], patch });
  // One of them is archived already.
  const query = `/task/find?parentPath=${entityPath(projects.sectionA)}&state=opened&includeArchived=true`;
  const ids = (await admin.read(query)).map(({ id }) => id);
  await admin.send('DELETE', '/nrs/task', ids);
  await admin.send('DELETE', '/nrs/project', [projects.parking.id]);

  const { page } = await openApp({ ...screen, as: 'admin', space, at: '#/app-settings' });
  await page.locator('.checkbox-show-archived').check();
  await page.locator('body.mode-restore').waitFor();
  await goTo(page, tasksOf(projects.sectionA));
  const archived = page.locator('.task-card.is-archived');
  const act = (name: string) => page.locator('.task-restore-panel').getByRole('button', { name }).click();
  const ticked = () => expect.poll(() => page.locator('.task-card input:checked').count());
  await expect.poll(() => archived.count()).toBe(ids.length);
  await expect.poll(() => page.locator('.task-restore-panel button:enabled').count()).toBe(0);

  const selectAll = page.locator('.task-restore-panel input');
  await selectAll.check();
  await ticked().toBe(ids.length);
  await archived.first().getByRole('checkbox').uncheck();
  await expect.poll(() => selectAll.isChecked()).toBe(false);
  // What a colleague restores has no check box any more, and must not keep the others from being restored.
  const other = (await archived.last().getAttribute('id'))!.replace('item-', '');
  await admin.send('POST', '/nrs/archive/restore', { ids: [other], type: 'task' });
  await expect.poll(() => archived.count()).toBe(ids.length - 1);
  await act(text('Восстановить', 'Restore'));
  await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
  await expect.poll(() => archived.count()).toBe(1);
  await ticked().toBe(0);

  await selectAll.check();
  await Promise.all([answer(page, text('УДАЛИТЬ', 'ERASE')), act(text('Стереть', 'Erase'))]);
  await archived.waitFor({ state: 'detached' });
  await expect.poll(() => page.locator('.task-card').count()).toBe(ids.length - 1);

  // Tasks whose project is archived come back only with it.
  await goTo(page, tasksOf(projects.parking));
  await archived.first().locator('.task-menu button').click();
  await rest(page);
  await page.getByRole('menuitem', { name: text('Восстановить', 'Restore') }).click();
  await notice(
    page,
    text('Родительский элемент некоторых замечаний удалён', 'Some issues have deleted parent'),
  ).waitFor();
  // The colleague's, and the one for the ticked tasks.
  await expect.poll(() => space.requests('POST /nrs/archive/restore')).toHaveLength(2);
});

test('tasks that are archived and restored in bulk are read one by one by neither the user nor a colleague', async () => {
  const space = new Space();
  const admin = await connect(space.url, 'admin');
  const ancestry = entityPath(projects.parking);
  const create = (title: string) => admin.send('POST', '/nrs/task', { title, ancestry });
  await Promise.all(Array.from({ length: 40 }, (_, index) => create(`Скол ${index}`)));
  const ids = (await admin.read(`/task/find?parentPath=${ancestry}&state=opened`)).map(({ id }) => id);

  const { page: colleague } = await openApp({ as: 'orlova', space, at: tasksOf(projects.parking) });
  const { page } = await openApp({ as: 'admin', space, at: '#/app-settings' });
  await page.locator('.checkbox-show-archived').check();
  await page.locator('body.mode-restore').waitFor();
  await goTo(page, tasksOf(projects.parking));
  const pages = [page, colleague];
  const countCards = (each: Page, kind = '') => expect.poll(() => each.locator(`.task-card${kind}`).count());
  for (const each of pages) {
    await countCards(each).toBe(ids.length);
    await waitUntilQuiet(each);
  }
  const before = pages.map((each) => countTraffic(each).begun);

  await admin.send('DELETE', '/nrs/task', ids);
  await countCards(colleague).toBe(0);
  await countCards(page, '.is-archived').toBe(ids.length);
  for (const each of pages) await waitUntilQuiet(each);
  const asked = pages.map((each, index) => countTraffic(each).begun - before[index]!);
  expect(Math.max(...asked)).toBeLessThan(ids.length);

  // Each task that is read alone takes one such request.
  const countReads = async () => (await space.requests('GET /nrs/comment')).length;
  const readsBefore = await countReads();
  await page.locator('.task-restore-panel input').check();
  await page.locator('.task-restore-panel').getByRole('button', { name: 'Восстановить' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
  await countCards(colleague).toBe(ids.length);
  for (const each of pages) await waitUntilQuiet(each);
  expect((await countReads()) - readsBefore).toBeLessThan(ids.length);
});

test('a phone reads restored tasks together, with their comments', async () => {
  const space = new Space();
  const admin = await connect(space.url, 'admin');
  const ids = Array.from({ length: 20 }, (_, index) => idOf(`restored ${index}`));
  for (const id of ids) {
    const task = { id, type: 'task', ancestry: entityPath(projects.house1), title: 'Restored', state: 'opened' };
    await admin.send('POST', '/nrs/task', task);
    await admin.send('POST', '/nrs/comment', { text: 'Still here', ancestry: entityPath(task) });
  }
  const { page } = await openApp({ space, as: 'clarke', phone: true, at: tasksOf(projects.house1) });
  await awaitSync(page);
  const expectTasks = async (count: number) => {
    await expect.poll(() => page.locator('.task-card').getByText('Restored', { exact: true }).count()).toBe(count);
    const readComments = () =>
      page.evaluate(async () => {
        const rows = await globalThis.localPhone!.realmDatabase.read({ type: 'comment', query: [] });
        return rows.filter(({ text }) => text === 'Still here').length;
      });
    await expect.poll(readComments).toBe(count);
    await waitUntilQuiet(page);
  };
  await expectTasks(ids.length);
  await admin.send('DELETE', '/nrs/task', ids);
  await expectTasks(0);

  await space.clearFaults();
  await admin.send('POST', '/nrs/archive/restore', { ids, type: 'task' });
  await expectTasks(ids.length);
  expect((await space.requests('GET')).length).toBeLessThan(3 * ids.length);
});

test('on a phone without a connection the list stays, with its search and filters, also after a restart', async () => {
  const { page, space } = await openApp({ as: 'orlova', phone: true, locale: 'ru', at: tasksOf(projects.house1) });
  const server = await connect(space.url, 'orlova');
  const all = await find(server, projects.house1, 'state=opened&sort=createdDate:cba');
  const onPlan = await find(server, projects.house1, 'state=opened&sort=createdDate:cba&onPlan=true');
  const found = await find(server, projects.house1, 'state=opened&onPlan=true&titleOrCode=трещина');
  const cracks = await find(server, projects.house1, 'state=opened&sort=createdDate:cba&titleOrCode=трещина');
  await codes(page, 'opened').toEqual(all);
  await tap(page.locator('.filter-add'));
  await tap(page.getByRole('button', { name: 'Отмечено на чертеже', exact: true }));
  await tap(page.locator('.apply-me'));
  await page.locator('.page-project-remarks .search-field').fill('трещина');
  await codes(page, 'opened').toEqual(found);
  await waitUntilQuiet(page);

  await setFlightMode(page, true);
  await space.clearFaults();
  // The bar at the top of the screen leaves the popup's buttons free.
  await page.getByRole('status').filter({ hasText: 'Нет подключения' }).waitFor();
  await tap(page.locator('.filter-add'));
  await tap(page.locator('.page-filter-popup .btn-close'));
  await tap(page.locator('.state-completed'));
  await codes(page, 'opened').toEqual(found);
  await page.locator('.page-project-remarks .search-field').fill('');
  await codes(page, 'opened').toEqual(onPlan);
  await page.reload();
  await codes(page, 'opened').toEqual(onPlan);
  await counts(page).toEqual([String(onPlan.length), expect.any(String), expect.any(String)]);
  await tap(page.locator('.filter-label-remove'));
  await codes(page, 'opened').toEqual(all);

  await tap(page.locator('.page-project-remarks .big-blue-btn'));
  await page.getByRole('textbox', { name: 'Название', exact: true }).fill('Нет перил');
  await page.getByRole('button', { name: 'Создать', exact: true }).click();
  const created = section(page, 'opened').getByText('Нет перил', { exact: true });
  await created.waitFor();
  await page.reload();
  await created.waitFor();
  await expect.poll(() => space.requests()).toEqual([]);

  // The phone reads its own copy as long as the server lacks the new task. A refusal keeps it so.
  await space.setFaults({ match: 'POST /nrs/task', status: 404, body: { status: 404 } });
  await setFlightMode(page, false);
  await page.getByRole('status').filter({ hasText: 'Нет подключения' }).waitFor({ state: 'detached' });
  await page.locator('.page-project-remarks .search-field').fill('трещина');
  await codes(page, 'opened').toEqual(cracks);
  await counts(page).toEqual([String(cracks.length), expect.any(String), expect.any(String)]);
});

test('an open sheet lists its tasks, and one filter holds for the list and the pins', async () => {
  const keysOf = ({ ancestry, id }: Item) => `pl=${/([^/:]+):PLAN$/.exec(ancestry!)![1]}/st=${id}`;
  const at = `#/editor/${keysOf(sheets.firstFloor)}`;
  const { page, space } = await openApp({ as: 'orlova', locale: 'ru', width: 390, touch: true, at });
  const server = await connect(space.url, 'orlova');
  const ofState = (query: string, sheet: Item = sheets.firstFloor) =>
    Promise.all(STATES.map((state) => find(server, sheet, query + state)));
  await awaitSheet(page);
  await tap(page.locator('.tq-sheet-tasks'));
  const all = await ofState('sort=createdDate:cba&state=');
  await codes(page, 'opened').toEqual(all[0]);
  await counts(page).toEqual(all.map(({ length }) => String(length)));
  for (const sheet of [sheets.typicalFloor, sheets.firstFloor]) {
    await goTo(page, `#/sheet-tasks/${keysOf(sheet)}`);
    await codes(page, 'opened').toEqual((await ofState('sort=createdDate:cba&state=', sheet))[0]);
  }

  await tap(page.locator('.filter-add'));
  await tap(page.getByRole('button', { name: 'С предписанием', exact: true }));
  await tap(page.locator('.apply-me'));
  const withPrecept = await ofState('havePrecept=true&state=');
  expect(withPrecept.flat().length).toBeLessThan(all.flat().length);
  await codes(page, 'opened').toEqual(withPrecept[0]);
  await counts(page).toEqual(withPrecept.map(({ length }) => String(length)));
  await tap(page.locator('.page-sheet-tasks .back-action'));
  const pins = () =>
    page.evaluate(() => {
      const shown: string[] = [];
      (window as Editor).fenPoint.processDynamicElements((part) => {
        const { task } = part.data() as TaskFigureData;
        if (task && part.canDraw()) shown.push(String(task.code));
      });
      return shown.toSorted();
    });
  await expect.poll(pins).toEqual(withPrecept.flat().toSorted());
});
