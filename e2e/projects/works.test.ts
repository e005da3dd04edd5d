import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { entityPath } from '../../local/server/state/entityPath.ts';
import { projects } from '../../local/server/sample/places.ts';
import { findSerious } from '../steps/findSerious.ts';
import { awaitSync } from '../steps/flightMode.ts';
import { openApp, Space } from '../steps/journey.ts';
import { goTo, logIn } from '../steps/loginPage.ts';
import { holdBack, pause, waitUntilQuiet } from '../steps/network.ts';
import { press, rest, tap, tapDimmed } from '../steps/olderPages.ts';
import { addressOf, answer, findUnderNotices, notice, awaitNameAgain, sendNameAgain } from '../steps/projectPages.ts';

const SCREENS = [
  {
    screen: { locale: 'en', width: 1440 },
    ...{ move: 'Move', archive: 'Archive', restore: 'Restore', erase: 'Erase', duplicate: 'Duplicate' },
    ...{ yes: 'Yes', no: 'No', add: 'Add New', open: 'Open', eraseWord: 'ERASE', samePlace: 'already here' },
    ...{ noCreate: "don't have permission to create", noRead: "don't have permission to read" },
  },
  {
    screen: { locale: 'ru', width: 390, touch: true },
    ...{ move: 'Переместить', archive: 'Архивировать', restore: 'Восстановить', erase: 'Стереть' },
    ...{ duplicate: 'Дублировать', yes: 'Да', no: 'Нет', add: 'Добавить', open: 'Открыть' },
    ...{ eraseWord: 'УДАЛИТЬ', samePlace: 'уже находится здесь' },
    ...{ noCreate: 'нет прав на создание', noRead: 'нет прав на просмотр' },
  },
] as const;
const NO_ACCESS = 129;
const worksOf = (project: { id: string }) => addressOf('project-works', project);

const rows = (page: Page) => page.locator('.work-row');
const row = (page: Page, name: string) => rows(page).filter({ has: page.getByText(name, { exact: true }) });
const names = (page: Page) => expect.poll(() => page.locator('.work-name').allTextContents());
const selected = (page: Page) => expect.poll(() => page.locator('.work-row.is-selected .work-name').allTextContents());
const open = (page: Page, name: string) => row(page, name).locator('.work-name').click();
const tick = (page: Page, name: string) => row(page, name).getByRole('checkbox').check();
const reply = (page: Page, name: string) => page.getByRole('dialog').getByRole('button', { name, exact: true }).click();

const refuseOnce = (space: Space, match: string) => space.setFaults({ match, nth: 1, refuse: NO_ACCESS });

/** Closes the notice too: the next refusal reads the same. */
async function expectRefusal(page: Page): Promise<void> {
  const refusal = notice(page, /You don't have access|У вас нет доступа/);
  await refusal.locator('button').dispatchEvent('click');
  await refusal.waitFor({ state: 'detached' });
}

/** The bar has buttons where there is room, else a menu. */
async function actOnSelection(page: Page, name: string): Promise<void> {
  const bar = page.locator('.works-selection');
  if (page.viewportSize()!.width >= 960) return bar.getByRole('button', { name }).click();
  await bar.getByRole('button').click();
  await rest(page);
  await page.getByRole('menuitem', { name }).click();
}

async function actOnRow(page: Page, work: string, name: string): Promise<void> {
  await row(page, work).locator('.work-menu button').click();
  await rest(page);
  await page.getByRole('menuitem', { name }).click();
}

test.each(SCREENS)('from the dashboard past 20 works, two of which move: $screen.locale', async (texts) => {
  const { page, space } = await openApp({ as: 'admin', ...texts.screen });
  const { page: other } = await openApp({ as: 'orlova', space, at: worksOf(projects.parking) });
  await tap(page.getByText('ЖК «Речной»'));
  await open(page, 'Корпус 2');
  await row(page, 'Этаж 17').waitFor();
  await expect.poll(() => rows(page).count()).toBe(20);
  await row(page, 'Этаж 17').scrollIntoViewIfNeeded();
  await tick(page, 'Этаж 23');
  await open(page, 'Этаж 2');
  await selected(page).toEqual(['Этаж 2', 'Этаж 23']);

  await actOnSelection(page, texts.move);
  const dialog = page.getByRole('dialog').filter({ has: page.getByRole('heading') });
  await dialog.getByText('Кровля').waitFor();
  await dialog.getByRole('button').first().click();
  await dialog.getByRole('button', { name: 'Корпус 2', exact: true }).click();
  await notice(page, texts.samePlace).waitFor();
  await dialog.getByRole('button', { name: 'Подземный паркинг', exact: true }).click();
  await refuseOnce(space, 'PATCH /nrs/project');
  await reply(page, texts.move);
  await expectRefusal(page);
  await expect.poll(() => rows(page).count()).toBe(27);

  await reply(page, texts.move);
  await names(other).toEqual(['Этаж 2', 'Этаж 23']);
  await row(page, 'Этаж 2').waitFor({ state: 'detached' });
  await selected(page).toEqual([]);
  const sent = (await space.requests('PATCH /nrs/project')).at(-1)!.body;
  expect(sent).toMatchObject({ patch: [{ op: 'replace', path: '/ancestry', value: entityPath(projects.parking) }] });
});

test.each(SCREENS)('works are archived, shown in the archive, restored and erased: $screen.locale', async (texts) => {
  // The app's settings speak the language that the user's record names.
  const space = new Space();
  const admin = await connect(space.url, 'admin');
  const patch = [{ op: 'add', path: '/lang', value: texts.screen.locale }];
  await admin.send('PATCH', '/nrs/user', { ids: [admin.userId], patch });
  const { page } = await openApp({ as: 'admin', space, at: worksOf(projects.house1), ...texts.screen });
  await tick(page, 'Секция А');
  await tick(page, 'Секция Б');
  await refuseOnce(space, 'DELETE /nrs/project');
  await actOnSelection(page, texts.archive);
  await reply(page, texts.archive);
  await expectRefusal(page);
  await selected(page).toEqual(['Секция А', 'Секция Б']);
  await actOnSelection(page, texts.archive);
  await reply(page, texts.archive);
  await page.locator('.works-empty').waitFor();

  const header = page.locator('.page-project-works .n-fixed .header-main');
  const headerColor = () => header.evaluate((bar) => getComputedStyle(bar).backgroundColor);
  const usualColor = await headerColor();
  await page.evaluate(() => (location.hash = '#/app-settings'));
  await page.locator('.kv-container:not(.kv-slide) .checkbox-show-archived').check();
  await page.locator('body.mode-restore').waitFor();
  await page.goBack();
  await expect.poll(() => page.locator('.work-row.is-archived').count()).toBe(2);
  await expect.poll(() => page.locator('.tab-item:visible').count()).toBe(3);
  await expect.poll(() => headerColor()).not.toBe(usualColor);

  await refuseOnce(space, 'POST /nrs/archive/restore');
  await actOnRow(page, 'Секция А', texts.restore);
  await reply(page, 'OK');
  await expectRefusal(page);
  await expect.poll(() => page.locator('.work-row.is-archived').count()).toBe(2);
  await actOnRow(page, 'Секция А', texts.restore);
  await reply(page, 'OK');
  await expect.poll(() => page.locator('.work-row.is-archived').count()).toBe(1);
  await expect.poll(() => row(page, 'Секция А').getByRole('checkbox').isDisabled()).toBe(true);

  await Promise.all([answer(page, 'yes'), actOnRow(page, 'Секция Б', texts.erase)]);
  await notice(page, texts.eraseWord).waitFor();
  await expect.poll(() => space.requests('POST /nrs/archive/erase')).toEqual([]);
  const erase = () => Promise.all([answer(page, texts.eraseWord), actOnRow(page, 'Секция Б', texts.erase)]);
  await refuseOnce(space, 'POST /nrs/archive/erase');
  await erase();
  await expectRefusal(page);
  await names(page).toEqual(['Секция А', 'Секция Б']);
  await erase();
  await names(page).toEqual(['Секция А']);
});

test.each(SCREENS)(
  'a work is added, duplicated and renamed, and its name stays as typed: $screen.locale',
  async (texts) => {
    const NAME = 'A & B <i>';
    const { page, space } = await openApp({ as: 'orlova', at: worksOf(projects.parking), ...texts.screen });
    await page.locator('.works-empty').waitFor();
    await refuseOnce(space, 'POST /nrs/project');
    await tap(page.getByRole('button', { name: texts.add, exact: true }));
    await page.getByRole('dialog').getByRole('textbox').fill(NAME);
    await press(page, 'Enter');
    await expectRefusal(page);
    await names(page).toEqual([]);
    await awaitNameAgain(page, NAME);
    await page.keyboard.press('Escape');
    await page.locator('[data-ui-test=cancelButton]').click();
    await page.locator('[data-ui-test=cancelButton]').waitFor({ state: 'detached' });
    await sendNameAgain(page, NAME);
    await names(page).toEqual([NAME]);

    await refuseOnce(space, 'POST /nrs/project/copy');
    await tick(page, NAME);
    // Both answers copy; closing the question does not.
    await actOnSelection(page, texts.duplicate);
    await reply(page, 'close');
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    await actOnSelection(page, texts.duplicate);
    await reply(page, texts.yes);
    await expectRefusal(page);
    await names(page).toEqual([NAME]);
    await actOnSelection(page, texts.duplicate);
    await reply(page, texts.no);
    await names(page).toEqual([NAME, `${NAME} (копия)`]);
    await selected(page).toEqual([NAME]);
    const held = await holdBack(page, '**/project/copy');
    await actOnSelection(page, texts.duplicate);
    await reply(page, texts.yes);
    // Nobody can order another copy meanwhile.
    await page.locator('.kv-overflow-late').waitFor();
    held.release();
    await page.locator('.kv-overflow-late').waitFor({ state: 'detached' });
    await selected(page).toEqual([]);
    const copies = await space.requests('POST /nrs/project/copy');
    expect(copies.map(({ body }) => (body as { withDocuments: boolean }).withDocuments)).toEqual([true, false, true]);

    await open(page, NAME);
    await page.getByRole('heading', { name: NAME }).waitFor();
    await tap(page.locator('[data-action=project-settings]'));
    const field = page.locator('.page-project-settings').getByRole('textbox').first();
    await expect.poll(() => field.inputValue()).toBe(NAME);
    await waitUntilQuiet(page);
    await refuseOnce(space, 'PATCH /nrs/project');
    await field.fill('C & D');
    await field.blur();
    await expectRefusal(page);
    expect(await field.inputValue()).toBe('C & D');
    await field.focus();
    await field.blur();
    await page.locator('.project-path').getByText('C & D').waitFor();
    await tap(page.locator('[data-action=project-works]'));
    await tap(page.locator('.page-project-works .back-action'));
    await row(page, 'C & D').waitFor();
  },
);

test.each(SCREENS)('each user finds what his rights allow: $screen.locale', async (texts) => {
  const { screen, duplicate, move, archive } = texts;
  const canImport = (page: Page) => page.locator('.import-elements-button').isVisible();
  async function expectDisabled(page: Page, actions: readonly string[]): Promise<void> {
    await row(page, 'Секция А').locator('.work-menu button').click();
    await expect
      .poll(() => page.getByRole('menuitem', { disabled: true }).allTextContents())
      .toEqual(expect.arrayContaining([...actions]));
    const offered = await page.getByRole('menuitem', { disabled: false }).allTextContents();
    expect([...offered, ...actions]).toEqual(expect.arrayContaining([duplicate, move, archive]));
    await press(page, 'Escape');
  }

  const { page: manager, space } = await openApp({ as: 'orlova', at: worksOf(projects.house1), ...screen });
  await expectDisabled(manager, [move]);
  await expect.poll(() => canImport(manager)).toBe(true);

  // The foreman's topmost projects are those that he works on; the inspector looks at whole sites.
  for (const [as, roots, way] of [
    ['petrov', ['Корпус 1', 'Подземный паркинг'], []],
    ['clarke', ['ЖК «Речной»', 'North Quay Business Centre'], ['Корпус 1']],
  ] as const) {
    const { page } = await openApp({ as, space, ...screen });
    await expect.poll(() => page.locator('.project-title').allTextContents()).toEqual(roots);
    await tap(page.getByText(roots[0]));
    for (const work of way) await open(page, work);
    await expect.poll(() => row(page, 'Секция А').getByRole('checkbox').isDisabled()).toBe(true);
    await expect
      .poll(async () => [await canImport(page), await page.locator('[data-action=project-settings]').isVisible()])
      .toEqual([false, false]);
    await expectDisabled(page, [duplicate, move, archive]);
    await tapDimmed(page.getByRole('button', { name: texts.add, exact: true }));
    await notice(page, texts.noCreate).waitFor();
    for (const _ of [roots[0], ...way]) await tap(page.locator('.page-project-works .back-action'));
    await page.locator('.page-dashboard-projects').waitFor();
  }

  const { page: guest } = await openApp({ as: 'guest', space, ...screen });
  await tap(guest.getByText('Подземный паркинг'));
  await notice(guest, texts.noRead).waitFor();
});

test('on a phone the works start high, the question for a name stays in sight, and a long press begins a selection', async () => {
  const { page } = await openApp({ as: 'admin', phone: true, at: worksOf(projects.house1) });
  await row(page, 'Секция А').waitFor();
  await awaitSync(page);
  await rest(page);
  await expect.poll(async () => (await rows(page).first().boundingBox())!.y).toBeLessThan(280);
  const tabsAt = await page.locator('.tab-header').boundingBox();
  await tap(page.locator('.add-new-project'));
  await expect.poll(async () => (await page.getByRole('dialog').boundingBox())!.y).toBeGreaterThan(tabsAt!.y);
  await expect.poll(() => page.locator('.tab-header').boundingBox()).toEqual(tabsAt);
  await tap(page.getByRole('dialog').locator('.btn-close'));

  const { x, y } = (await row(page, 'Секция А').locator('.work-name').boundingBox())!;
  const finger = await page.context().newCDPSession(page);
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 20, y: y + 10 }] });
  await selected(page).toEqual(['Секция А']);
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await tap(row(page, 'Секция Б').locator('.work-name'));
  await selected(page).toEqual(['Секция А', 'Секция Б']);
});

test('a filter finds works beyond the first page, follows the language, and ends with the session', async () => {
  const { page } = await openApp({ as: 'orlova', at: worksOf(projects.house2) });
  await row(page, 'Кровля').waitFor();
  await tap(page.getByText('Add filter'));
  await tap(page.getByRole('button', { name: 'Status attribute' }));
  await tap(page.getByText('In build stage'));
  await tap(page.locator('.page-filters .apply-me'));
  await tap(page.locator('.page-filters .apply-me'));
  await names(page).toEqual(['Этаж 22', 'Этаж 23', 'Этаж 24']);

  // The app's settings switch to the language of her record.
  await goTo(page, '#/app-settings');
  await page.locator('.kv-container:not(.kv-slide)').getByText('Выйти').waitFor();
  await page.goBack();
  await page.locator('.filter-labels').getByText('В стадии строительства').waitFor();

  await goTo(page, '#/app-settings');
  await Promise.all([answer(page), tap(page.locator('.kv-container:not(.kv-slide) .do-logout'))]);
  await logIn(page, 'petrov');
  await tap(page.locator('.kv-container:not(.kv-slide)').getByText('Корпус 1'));
  await names(page).toEqual(['Секция А', 'Секция Б']);
  await expect.poll(() => page.locator('.filter-label-container').count()).toBe(0);
});

test('a schedule adds works', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: worksOf(projects.house2) });
  await row(page, 'Кровля').waitFor();
  const input = page.locator('.import-elements-button input');
  const file = (name: string) => ({ name, mimeType: 'application/octet-stream', buffer: Buffer.from('') });
  await input.setInputFiles(file('Благоустройство.pdf'));
  await notice(page, 'Only MPP and XML').waitFor();
  await expect.poll(() => input.inputValue()).toBe('');
  await refuseOnce(space, 'POST */msproject/file/*');
  await input.setInputFiles(file('Благоустройство.MPP'));
  await notice(page, 'could not be created').waitFor();
  await expect.poll(() => input.inputValue()).toBe('');
  await input.setInputFiles(file('Благоустройство.MPP'));
  await row(page, 'Благоустройство').waitFor();
});

test('a slow answer for the former project is not shown under the next one', async () => {
  const { page } = await openApp({ as: 'admin', at: worksOf(projects.riverside) });
  await row(page, 'Корпус 2').waitFor();
  const formerWorks = await holdBack(page, new RegExp(`/nrs/project\\?.*ancestry.*${projects.house2.id}`));
  await open(page, 'Корпус 2');
  await page.getByRole('heading', { name: 'Корпус 2' }).waitFor();
  await expect.poll(() => formerWorks.count).toBeGreaterThan(0);
  await page.evaluate((at) => (location.hash = at), worksOf(projects.house1));
  await names(page).toEqual(['Секция А', 'Секция Б']);
  formerWorks.release();
  await waitUntilQuiet(page);
  await names(page).toEqual(['Секция А', 'Секция Б']);
});

test('a project that cannot be read has its own title and way back, and loads at the next try', async () => {
  const { page, space } = await openApp({ as: 'admin', at: worksOf(projects.house1) });
  await row(page, 'Секция А').waitFor();
  await space.setFaults({ match: `GET /nrs/project?*${projects.sectionA.id}*`, status: 500, body: 'Server Error' });
  await open(page, 'Секция А');
  await page.locator('.project-works-list').getByText('Loading error').waitFor();
  await page.getByRole('heading', { name: 'Секция А' }).waitFor();
  await tap(page.locator('.back-action'));
  await names(page).toEqual(['Секция А', 'Секция Б']);

  // Its list of tasks must not pass for an empty one.
  await goTo(page, addressOf('project-remarks', projects.sectionA));
  await page.locator('.remarks-list').getByRole('button', { name: 'Try again' }).waitFor();
  await goTo(page, worksOf(projects.house1));
  await names(page).toEqual(['Секция А', 'Секция Б']);

  await open(page, 'Секция А');
  await page.getByRole('button', { name: 'Try again' }).waitFor();
  // The first answer to the connection check also reads the list again.
  await waitUntilQuiet(page);
  await space.clearFaults();
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByText('You have no structure elements yet').locator('visible=true').waitFor();
  await page.locator('.current-work .project-row:not(.is-uncounted)').waitFor();
});

test('a failed next page is told and can be read again; a steady stream of events does not postpone the reload', async () => {
  const { page, space } = await openApp({ as: 'admin', at: worksOf(projects.house2), width: 390 });
  await row(page, 'Этаж 17').waitFor();
  await waitUntilQuiet(page);
  await space.setFaults({ match: 'GET /nrs/project?*offset=20*', status: 500, body: 'Server Error' });
  await page.evaluate(() => scrollTo(0, document.body.scrollHeight));
  await notice(page, 'Error receiving data from the server').waitFor();
  await rest(page);
  await expect.poll(() => findUnderNotices(page)).toEqual([]);
  await space.clearFaults();
  await page.getByRole('button', { name: 'Show more' }).click();
  await row(page, 'Этаж 24').waitFor();

  const admin = await connect(space.url, 'admin');
  const work = { name: 'Этаж 25', parentId: projects.house2.id, parentType: 'project' };
  const { id } = (await admin.send('POST', '/nrs/project', work)).body as { id: string };
  const shown = page.locator('.work-name', { hasText: 'Этаж 25, ' });
  for (let count = 1; !(await shown.count()); count++) {
    expect(count, 'events without a reload').toBeLessThan(200);
    const patch = [{ op: 'replace', path: '/name', value: `Этаж 25, ${count}` }];
    await admin.send('PATCH', '/nrs/project', { ids: [id], patch });
    await pause(page, 50);
  }
});

test('with the server down a project keeps its tabs; after a reload, without rights, the open one', async () => {
  const { page, space } = await openApp({ as: 'orlova' });
  const tabs = () => expect.poll(() => page.locator('.page-project-psd .tab-item:visible').allTextContents());
  await page.locator('.project-row').first().waitFor();
  await waitUntilQuiet(page);
  await space.setFaults({ match: 'GET /nrs/*', drop: true });
  await goTo(page, addressOf('project-psd', projects.house2));
  await page.locator('.page-project-psd .load-failure').waitFor();
  await tabs().toEqual(expect.arrayContaining(['Structure', 'Documents']));

  await page.reload();
  await page.locator('.page-project-psd .load-failure').waitFor();
  await tabs().toEqual(['Documents']);
});

test('whoever goes to another project while a work is being copied need not wait', async () => {
  const { page } = await openApp({ as: 'admin', at: worksOf(projects.house1) });
  const copy = await holdBack(page, '**/project/copy');
  await tick(page, 'Секция А');
  await actOnSelection(page, 'Duplicate');
  await reply(page, 'Yes');
  await page.locator('.kv-overflow-late').waitFor();
  await goTo(page, worksOf(projects.riverside));
  await tick(page, 'Корпус 2');
  copy.release();
});

test('a late answer leaves the selection alone that was begun meanwhile', async () => {
  const { page } = await openApp({ as: 'admin', at: worksOf(projects.riverside) });
  const archiving = await holdBack(page, /\/nrs\/project$/);
  await tick(page, 'Подземный паркинг');
  await actOnSelection(page, 'Archive');
  await page.getByRole('dialog').getByText('Подземный паркинг').waitFor();
  await reply(page, 'Archive');
  await page.locator('.works-selection').getByRole('checkbox').click();
  await tick(page, 'Корпус 1');
  archiving.release();
  await row(page, 'Подземный паркинг').waitFor({ state: 'detached' });
  await selected(page).toEqual(['Корпус 1']);
});

test('a deep address outlives a reload; the user is led out of what is removed or closed to him', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: worksOf(projects.sectionB) });
  const admin = await connect(space.url, 'admin');
  await page.getByRole('heading', { name: 'Секция Б' }).waitFor();
  await page.reload();
  await expect
    .poll(() => page.locator('.path-name').allTextContents())
    .toEqual(['Projects', 'ЖК «Речной»', 'Корпус 1', 'Секция Б']);

  await admin.send('DELETE', '/nrs/project', [projects.sectionB.id]);
  await notice(page, 'The structure element was deleted').waitFor();
  await page.locator('.kv-container:not(.kv-slide) .page-dashboard-projects').waitFor();
  await page.goBack();
  await page.getByText('Sorry, the structure element "Секция Б" is no longer available').waitFor();

  await tap(page.locator('.project-path').getByText('Projects'));
  // Without the right to its place, the page would get the same answer as after an erase.
  const found = page.waitForResponse((response) => response.url().endsWith(`/project?ids=${projects.riverside.id}`));
  await tap(page.locator('.project-row'));
  await row(page, 'Корпус 1').waitFor();
  await (await found).finished();
  const [role] = await admin.read('/role?name=Руководство участка');
  await admin.send('POST', '/nrs/permission', { projectId: projects.riverside.id, roleId: role!.id, userIds: [] });
  await notice(page, 'You no longer have access to this project').waitFor();
  await page.getByText('You have no projects yet').waitFor();
});

test.each([390, 1440])('axe finds nothing serious on the dashboard and among the works at %i px', async (width) => {
  const { page } = await openApp({ as: 'admin', width });
  await page.locator('.project-row:not(.is-uncounted)').first().waitFor();
  const found = await findSerious(page, 'html');
  await tap(page.getByText('ЖК «Речной»'));
  await tick(page, 'Корпус 2');
  found.push(...(await findSerious(page, 'html')));
  await actOnSelection(page, 'Move');
  await page.getByRole('dialog').getByText('Корпус 1').waitFor();
  found.push(...(await findSerious(page, '[role=dialog]')));
  expect(found).toEqual([]);
  await expect.poll(() => page.evaluate(() => document.documentElement.scrollWidth)).toBe(width);
});
