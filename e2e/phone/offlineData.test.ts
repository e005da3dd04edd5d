import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { entityPath } from '../../local/server/state/entityPath.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects } from '../../local/server/sample/places.ts';
import { assignRole } from '../steps/assignRole.ts';
import { setFlightMode } from '../steps/flightMode.ts';
import { openApp, Space } from '../steps/journey.ts';
import { accountOf, expectDashboardOf, goTo, logIn } from '../steps/loginPage.ts';
import { holdBack } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { openTaskTab } from '../steps/openTaskTab.ts';
import { skipTime } from '../steps/passTimeUntil.ts';
import { addressOf, notice } from '../steps/projectPages.ts';

const CRACK = idOf('task 0');
const DOOR = 'Дверь не закрывается';
const at = (id: string) => `#/edit-task/task-id=${id}`;
const REMARKS = addressOf('project-remarks', projects.sectionB);

const bar = (page: Page, text: string | RegExp) => page.getByRole('status').filter({ hasText: text });
const failurePage = (page: Page) =>
  page.getByRole('dialog').filter({ hasText: /did not have time to sync|не успели синхронизироваться/ });
const row = (page: Page, name: string) => page.locator('.project-row, .work-row').filter({ hasText: name });
const field = (page: Page, name: string | RegExp) => page.getByRole('textbox', { name, exact: true });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

const OFFLINE = /No network connection|Нет подключения к сети/;

/** Looks at every frame: the text stays for a moment only. */
const awaitCopy = (page: Page) => {
  const isReady = () =>
    [...document.querySelectorAll('[role=status]')].some(({ textContent }) =>
      /Ready to work offline|Готово к работе в офлайне/.test(textContent),
    );
  return page.waitForFunction(isReady, undefined, { timeout: 60_000 });
};

type Tasks = Record<string, unknown[]>;

/** The tasks in the phone's database, by id. */
const readTasks = (page: Page): Promise<Tasks> =>
  page.evaluate(async () => {
    const rows = await globalThis.localPhone!.realmDatabase.read({ type: 'task', query: [] });
    return Object.fromEntries(
      rows.map(({ id, title, state, dueDate, createdDate }) => [id, [title, state, dueDate ?? null, createdDate]]),
    );
  });

async function readServer(space: Space): Promise<Tasks> {
  const tasks = await (await connect(space.url, 'admin')).read<Record<string, unknown>[]>('/task');
  return Object.fromEntries(
    tasks.map(({ id, title, state, dueDate, createdDate }) => [id, [title ?? '', state, dueDate ?? null, createdDate]]),
  );
}

/** What has reached the server, without repetitions after a lost answer. */
async function sentTasks(space: Space): Promise<string[]> {
  const requests = await space.requests();
  return requests
    .filter(({ method, path }) => method !== 'GET' && path === '/nrs/task')
    .map(({ method, body }) => {
      const { patch, title } = body as { patch?: { path: string; value: unknown }[]; title?: string };
      return [method, title, ...(patch ?? []).map(({ path, value }) => `${path} ${String(value)}`)]
        .filter(Boolean)
        .join(' ');
    });
}

/** How many pages of tasks the phone has downloaded. */
const countPages = async (space: Space) =>
  (await space.requests('GET /nrs/task')).filter(({ path, query }) => path === '/nrs/task' && query.offset).length;

async function createTask(page: Page, title: string): Promise<void> {
  await goTo(page, REMARKS);
  await page.getByText('Промочка с кровли, квартира 48').waitFor();
  await rest(page);
  await tap(page.locator('.page-project-remarks .big-blue-btn').last());
  await field(page, 'Name').fill(title);
  await button(page, 'Create').click();
  await field(page, 'Name').waitFor({ state: 'detached' });
  await page.getByText(title).first().waitFor();
}

async function rename(page: Page, title: string): Promise<void> {
  await expect.poll(async () => (await readTasks(page))[CRACK]).toBeDefined();
  await goTo(page, at(CRACK));
  await field(page, /^(Name|Название)$/).fill(title);
  await field(page, /^(Name|Название)$/).blur();
  await expect.poll(async () => (await readTasks(page))[CRACK]?.[0]).toBe(title);
}

/** Closes notices until each of these texts has been in one. */
async function readNotices(page: Page, ...texts: string[]): Promise<void> {
  const closeFirst = () => {
    const notice = document.querySelector('.notistack-Snackbar');
    notice?.querySelector('button')!.click();
    return notice?.textContent ?? '';
  };
  let read = '';
  const findUnread = async () => {
    await skipTime(page);
    read += await page.evaluate(closeFirst);
    return texts.filter((text) => !read.includes(text));
  };
  await expect.poll(findUnread, { timeout: 60_000 }).toEqual([]);
}

test('a day on site without a network: all is there after a restart, and reaches the server once and in order', async () => {
  const stored = { 'remarks-sort': 'newChanges' };
  const { page, space } = await openApp({ as: 'admin', phone: true, clock: true, stored });
  await awaitCopy(page);
  const counted = await row(page, 'North Quay').textContent();
  await expect.poll(() => readTasks(page)).toEqual(await readServer(space));

  await setFlightMode(page, true);
  await page.reload();
  await bar(page, OFFLINE).waitFor();
  await expect.poll(() => row(page, 'North Quay').textContent()).toBe(counted);
  await expect.poll(() => failurePage(page).count()).toBe(0);

  await createTask(page, 'No handrail');
  await expect.poll(() => page.locator('.task-card .task-name').first().textContent()).toBe('No handrail');
  await rename(page, 'Crack in the wall');
  await button(page, 'Complete').click();
  await expect.poll(async () => (await readTasks(page))[CRACK]?.[1]).toBe('completed');
  await button(page, 'Open').click();
  await expect.poll(async () => (await readTasks(page))[CRACK]?.[1]).toBe('opened');
  await goTo(page, REMARKS);
  const door = page.locator('.task-card').filter({ hasText: DOOR });
  await door.waitFor();
  await rest(page);
  await tap(door.locator('.task-menu button'));
  await page.getByRole('menuitem', { name: 'Archive' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Archive' }).click();
  await door.waitFor({ state: 'detached' });
  const kept = await readTasks(page);

  const colleague = await connect(space.url, 'orlova');
  const seen = idOf('task 1');
  const patch = [{ op: 'replace', path: '/title', value: 'Seen by a colleague' }];
  await colleague.send('PATCH', '/nrs/task', { ids: [seen], patch });
  const admin = await connect(space.url, 'admin');
  const move = [{ op: 'replace', path: '/ancestry', value: entityPath(projects.parking) }];
  await admin.send('PATCH', '/nrs/project', { ids: [projects.sectionB.id], patch: move });
  await page.reload();
  await bar(page, OFFLINE).waitFor();
  await expect.poll(() => readTasks(page)).toEqual(kept);
  await goTo(page, REMARKS);
  await page.getByText('No handrail').first().waitFor();

  await space.clearFaults();
  await setFlightMode(page, false);
  await expect.poll(async () => (await readTasks(page))[seen]?.[0]).toBe('Seen by a colleague');
  await expect
    .poll(async () => (await skipTime(page), (await sentTasks(space)).length), {
      timeout: 60_000,
    })
    .toBeTruthy();
  await expect.poll(async () => (await sentTasks(space)).at(-1)).toBe('DELETE');
  await expect
    .poll(() => sentTasks(space))
    .toEqual(['POST No handrail', 'PATCH /title Crack in the wall', 'PATCH /state completed /state opened', 'DELETE']);
  await expect.poll(async () => readTasks(page)).toEqual(await readServer(space));
  await expect.poll(() => countPages(space)).toBe(0);
  const tasks = await admin.read<{ id: string; title: string; ancestry: string; createdDate: number }[]>('/task');
  const moved = `${entityPath(projects.parking)}/${projects.sectionB.id}:PROJECT`;
  const { id, ancestry, createdDate } = tasks.find(({ title }) => title === 'No handrail')!;
  expect([ancestry, createdDate]).toEqual([moved, kept[id]![3]]);

  // The phone keeps nothing that is archived.
  await goTo(page, '#/app-settings');
  await page.locator('.page-app-settings:visible').waitFor();
  await rest(page);
  await page.locator('.checkbox-show-archived').setChecked(true);
  await page.locator('body.mode-restore').waitFor();
  await goTo(page, REMARKS);
  await door.waitFor();

  await setFlightMode(page, true);
  await bar(page, OFFLINE).waitFor();
  await door.waitFor({ state: 'detached' });
  await page.locator('.task-card').first().waitFor();
  await goTo(page, '#/dashboard-projects');
  await row(page, 'North Quay').waitFor();
  await goTo(page, REMARKS);
  await setFlightMode(page, false);
  await door.waitFor();
});

/** What a user's phone holds, and what the server gives him: the ids by type. */
const SHARED = ['project', 'folder', 'plan', 'task', 'comment'];
const readIds = (page: Page) =>
  page.evaluate(async (types) => {
    const { realmDatabase } = globalThis.localPhone!;
    const rows = await Promise.all(types.map((type) => realmDatabase.read({ type, query: [] })));
    return rows.map((each) => each.map(({ id }) => String(id)).toSorted());
  }, SHARED);
async function readServerIds(space: Space, user: string): Promise<string[][]> {
  const connection = await connect(space.url, user);
  const items = await Promise.all(SHARED.map((type) => connection.read<{ id: string }[]>(`/${type}`)));
  return items.map((each) => each.map(({ id }) => id).toSorted());
}

test('a phone that was away follows moves and rights, given and taken, and sends its comment', async () => {
  const { page, space } = await openApp({ as: 'petrov', phone: true, clock: true });
  await awaitCopy(page);
  const before = await readIds(page);
  expect(before).toEqual(await readServerIds(space, 'petrov'));
  await setFlightMode(page, true);
  await page.reload();
  await bar(page, OFFLINE).waitFor();

  const { house1, parking, quay, sectionA, sectionB } = projects;
  await goTo(page, addressOf('project-remarks', sectionB));
  await tap(page.getByText('Промочка с кровли, квартира 48'));
  await openTaskTab(page, 'Comments');
  await page.getByLabel('Write a comment').fill('Written below ground');
  await button(page, 'Send').click();
  await page.getByText('Written below ground').waitFor();
  await goTo(page, addressOf('project-remarks', sectionA));
  await rest(page);
  await tap(page.locator('.page-project-remarks .big-blue-btn').last());
  await field(page, 'Name').fill('No handrail');
  await button(page, 'Create and open').click();
  await page.locator('[data-ui-test=tabsMenuButton]').waitFor();
  await field(page, 'Description').fill('Between <floors> 3 and 4');
  await field(page, 'Description').blur();

  const admin = await connect(space.url, 'admin');
  const patch = [{ op: 'replace', path: '/ancestry', value: entityPath(parking) }];
  await admin.send('PATCH', '/nrs/project', { ids: [sectionB.id], patch });
  await assignRole(space, 'Подрядчики', quay, ['petrov']);
  await assignRole(space, 'Подрядчики', house1, []);
  await space.clearFaults();
  await setFlightMode(page, false);
  await expect
    .poll(async () => (await skipTime(page), space.requests('POST /nrs/comment')), { timeout: 60_000 })
    .toHaveLength(1);
  const after = await readServerIds(space, 'petrov');
  expect(after).not.toEqual(before);
  await expect.poll(() => readIds(page)).toEqual(after);
  await expect.poll(() => countPages(space)).toBe(0);
  // He may no longer make issues there.
  await readNotices(page, 'Between <floors> 3 and 4');

  // A contractor's lists begin with a filter that only the server knows.
  await space.setFaults({ match: 'GET /nrs/task/find', status: 500 });
  await goTo(page, addressOf('project-remarks', parking));
  await page.locator('.task-card').first().waitFor();
  await expect.poll(() => page.locator('.count-indicator').first().textContent()).toMatch(/^[1-9]/);
});

test('a download that was killed goes on where it was, and without a network the app is covered until it is back', async () => {
  const stored = { 'subnet-domain': 'none.example' };
  const { page, space } = await openApp({ phone: true, space: new Space({ isBusy: true }), stored });
  const stop = { operation: 'create', path: 'task', nth: 4, stop: 'after' } as const;
  await page.evaluate((fault) => globalThis.localPhone!.faults.add(fault), stop);
  // A phone that doesn't know yet from which event on it has to ask would begin anew.
  const fourth = await holdBack(page, /\/nrs\/task\?.*offset=597/);
  await logIn(page, 'admin');
  await page.waitForFunction(() => localStorage.getItem('kv-last-event'));
  fourth.release();
  await page.evaluate(() => globalThis.localPhone!.faults.stopped);
  await space.clearFaults();
  await page.reload();
  // Whether the third page was noted in time depends on the other types, which are noted in the same table.
  await expect
    .poll(async () => (await space.requests('GET /nrs/task'))[0]?.query.offset?.[0])
    .toSatisfy((offset) => ['398', '597'].includes(offset));

  await setFlightMode(page, true);
  await failurePage(page).waitFor();
  await page.reload();
  await failurePage(page).waitFor();
  const tasks = await holdBack(page, /\/nrs\/task\?/);
  await setFlightMode(page, false);
  await failurePage(page).waitFor({ state: 'detached' });
  await bar(page, /Synchronization in progress|Идет синхронизация/).waitFor();
  tasks.release();
  await awaitCopy(page);
  await expect.poll(() => readTasks(page)).toEqual(await readServer(space));

  await page.reload();
  for (let times = 0; times < 2; times++) {
    await row(page, 'North Quay').waitFor();
    await setFlightMode(page, true);
    await bar(page, OFFLINE).waitFor();
    await expect.poll(() => failurePage(page).count()).toBe(0);
    await setFlightMode(page, false);
    await bar(page, OFFLINE).waitFor({ state: 'detached' });
  }
});

/** Whoever logs in next is asked first. */
const dropWorkOfOther = (page: Page) => page.locator('dialog button').first().click();

test('unsent changes outlive the end of a session, are sent by the same user, and never by another one', async () => {
  const { page, space } = await openApp({
    as: 'orlova',
    phone: true,
    clock: true,
    stored: { 'subnet-domain': 'none.example' },
  });
  await awaitCopy(page);
  await space.setFaults({ match: 'PATCH /nrs/task', drop: true });
  await rename(page, 'Only mine');
  await space.setFaults({ match: 'GET /nrs/*', refuse: 202 });
  await page.reload();
  const mail = page.locator('.kv-container:not(.kv-slide) #email');
  await mail.waitFor();
  await page.reload();
  await mail.waitFor();
  await space.clearFaults();
  await page.clock.fastForward(60_000);
  await expect.poll(() => sentTasks(space)).toEqual([]);

  await logIn(page, 'orlova');
  await expect
    .poll(async () => (await skipTime(page), (await sentTasks(space))[0]), { timeout: 60_000 })
    .toContain('Only mine');

  await space.setFaults({ match: 'PATCH /nrs/task', drop: true });
  await rename(page, 'Nobody may send this');
  await space.setFaults({ match: 'GET /nrs/*', refuse: 202 });
  await page.reload();
  await mail.waitFor();
  await space.clearFaults();
  // The end of the session may still be emptying the tables, and would be what the fault stops.
  await page.reload();
  await mail.waitFor();
  const stopPurge = { operation: 'delete', path: 'task', stop: 'before' } as const;
  await page.evaluate((fault) => globalThis.localPhone!.faults.add(fault), stopPurge);
  await logIn(page, 'clarke');
  await dropWorkOfOther(page);
  await page.evaluate(() => globalThis.localPhone!.faults.stopped);
  await page.reload();
  // The app asks again if it starts before it knows whether anything is left.
  const question = page.locator('dialog');
  await question.or(page.locator('.page-dashboard-projects .project-row')).first().waitFor();
  if (await question.isVisible()) await dropWorkOfOther(page);
  await awaitCopy(page);
  await page.clock.fastForward(60_000);
  await expect.poll(() => sentTasks(space)).toEqual([]);
  await expect.poll(async () => JSON.stringify(await readTasks(page))).not.toContain('Nobody may send this');

  const admin = await connect(space.url, 'admin');
  await admin.send('DELETE', '/nrs/user', [accountOf('clarke').id]);
  await mail.waitFor();
  await expect.poll(() => readTasks(page)).toEqual({});
});

const endSession = async (page: Page, space: Space) => {
  await space.setFaults({ match: 'GET /nrs/*', refuse: 202 });
  await page.evaluate(() =>
    sessionStorage.setItem('local-phone', JSON.stringify({ faults: [{ operation: 'init', code: 1 }] })),
  );
};
const damageRecord = (page: Page) => page.evaluate(() => localStorage.setItem('kv-user', '{"val": {"accessToken"'));

test.each([
  ['when the database fails at the next login', endSession],
  ['when his record was damaged', damageRecord],
])('the former user leaves nothing behind %s', async (_, leave) => {
  const stored = { 'subnet-domain': 'none.example' };
  const { page, space } = await openApp({ as: 'orlova', phone: true, clock: true, stored });
  await awaitCopy(page);
  await space.setFaults({ match: 'PATCH /nrs/task', drop: true });
  await rename(page, 'Nobody may send this');
  // The page that is open when nobody is logged in any more is taken for a link, which the next user opens.
  await goTo(page, '#/dashboard-projects');
  await leave(page, space);
  await page.reload();
  await page.locator('.kv-container:not(.kv-slide) #email').waitFor();
  await space.clearFaults();
  await logIn(page, 'clarke');
  await dropWorkOfOther(page);
  await expectDashboardOf(page, 'James Clarke');
  await page.reload();
  await expect.poll(() => readTasks(page)).not.toEqual({});
  await page.clock.fastForward(60_000);
  await expect.poll(() => sentTasks(space)).toEqual([]);
  await expect.poll(async () => JSON.stringify(await readTasks(page))).not.toContain('Nobody may send this');
});

test('what the server refuses leaves the phone, and with a full disk nothing passes for saved', async () => {
  const { page, space } = await openApp({ as: 'admin', phone: true, clock: true });
  await awaitCopy(page);
  const before = await readTasks(page);
  await space.setFaults(
    { match: 'POST /nrs/task', nth: 1, status: 403, body: { status: 403 } },
    { match: 'PATCH /nrs/task', nth: 1, status: 403, body: { status: 403 }, delay: 3000 },
  );
  await createTask(page, 'Forbidden');
  await rename(page, 'Refused');
  await expect.poll(async () => (await skipTime(page), readTasks(page)), { timeout: 60_000 }).toEqual(before);
  await goTo(page, at(CRACK));
  await expect.poll(() => field(page, 'Name').inputValue()).toBe(before[CRACK]![0]);

  await page.evaluate(() => void (globalThis.localPhone!.faults.isDiskFull = true));
  await field(page, 'Name').fill('No room');
  await field(page, 'Name').blur();
  await notice(page, /./).waitFor();
  await expect.poll(async () => (await readTasks(page))[CRACK]).toEqual(before[CRACK]);
});

test('a change that the server refuses in two runs of the app gives way to what the server has', async () => {
  const { page, space } = await openApp({ as: 'admin', phone: true, clock: true });
  await awaitCopy(page);
  const before = await readTasks(page);
  await space.setFaults({ match: 'PATCH /nrs/task', status: 409, body: { status: 409 } });
  await rename(page, 'In conflict');
  const countRefusals = () =>
    page.evaluate(() => (JSON.parse(localStorage.getItem('kv-refused-changes') ?? '{}') as { val?: [] }).val?.length);
  await expect.poll(async () => (await skipTime(page), countRefusals()), { timeout: 60_000 }).toBe(1);
  expect((await readTasks(page))[CRACK]![0]).toBe('In conflict');

  await page.reload();
  await expect.poll(async () => (await skipTime(page), readTasks(page)), { timeout: 60_000 }).toEqual(before);
  await expect.poll(countRefusals).toBe(0);
});

test('whoever has made an issue and a photo without a connection is told if the project was archived meanwhile', async () => {
  const { page, space } = await openApp({ as: 'admin', phone: true, clock: true });
  await awaitCopy(page);
  await setFlightMode(page, true);
  await createTask(page, 'No rail');
  await page.getByText('No rail').first().click();
  await field(page, 'Name').fill('No handrail');
  await field(page, 'Name').press('Tab');
  await goTo(page, at(CRACK));
  // Until then, the menu is that of the issue before.
  await expect.poll(() => field(page, 'Name').inputValue()).not.toBe('No handrail');
  await openTaskTab(page, 'Files');
  await tap(page.getByText('Upload file'));
  await page.getByRole('menuitem', { name: 'Take a photo' }).click();
  await page.getByRole('dialog').getByRole('progressbar').first().waitFor();
  const colleague = await connect(space.url, 'orlova');
  await colleague.send('DELETE', '/nrs/project', [projects.sectionB.id, projects.sectionA.id]);
  // The new name of the issue follows in a request of its own.
  await space.setFaults({ match: 'GET /nrs/project', delay: 1000 });
  await setFlightMode(page, false);
  await readNotices(page, 'The issue “No handrail” went into the archive', 'Your files were not sent');
});

/** The next start is one of a later version, in which tables have other columns. */
const changeTables = (page: Page) =>
  page.evaluate(async () => {
    const { realmDatabase } = globalThis.localPhone!;
    const marks = await realmDatabase.read({ type: 'MARKS', query: [] });
    const { id, value } = marks.find((mark) => mark.id === 'd-schemes')!;
    const objects = [{ id, value: String(value).replaceAll('createdDate', 'madeDate') }];
    await realmDatabase.create({ type: 'MARKS', objects });
  });

test('unsent changes outlive a reload of the data, updates of the app and a run without the database', async () => {
  const { page, space } = await openApp({ as: 'admin', phone: true, clock: true });
  await awaitCopy(page);
  await space.setFaults({ match: 'PATCH /nrs/task', drop: true });
  await rename(page, 'Kept');

  await goTo(page, '#/app-settings');
  await page.reload();
  await page.locator('.page-app-settings:visible').waitFor();
  await rest(page);
  await tap(page.getByRole('button', { name: /Send data|Отправить данные/ }));
  await tap(page.getByRole('button', { name: /^(Yes|Да)$/ }));
  await expect.poll(() => space.requests('POST /nrs/event/broken')).toMatchObject([{ body: [{ entityId: CRACK }] }]);
  await tap(page.getByRole('button', { name: /Reload data|Перезагрузить данные/ }));
  await tap(page.getByRole('button', { name: /^(Yes|Да)$/ }));
  await awaitCopy(page);

  for (const isIOS of [false, true]) {
    await changeTables(page);
    await page.evaluate((on) => sessionStorage.setItem('local-phone-panel', JSON.stringify({ isIOS: on })), isIOS);
    await page.reload();
    await awaitCopy(page);
    await expect.poll(async () => (await readTasks(page))[CRACK]?.[0]).toBe('Kept');
  }

  await page.evaluate(() => {
    const faults = [{ operation: 'init', code: 1 }];
    sessionStorage.setItem('local-phone', JSON.stringify({ faults }));
  });
  await page.reload();
  await notice(page, /database is unstable|база данных работает нестабильно/).waitFor();
  await goTo(page, at(CRACK));
  await field(page, /^(Name|Название)$/).waitFor();
  await page.reload();

  await space.clearFaults();
  await expect.poll(async () => (await skipTime(page), await sentTasks(space)), { timeout: 60_000 }).toHaveLength(1);
  await expect.poll(() => sentTasks(space)).toEqual(['PATCH /title Kept']);
  await expect.poll(async () => (await readServer(space))[CRACK]![0]).toBe('Kept');
});
