import { readFile } from 'node:fs/promises';
import type { Page, Route } from 'playwright-core';
import { expect, test } from 'vitest';
import { projects } from '../../local/server/sample/places.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp } from '../steps/journey.ts';
import { expectDashboardOf, goTo, logIn, SCREENS } from '../steps/loginPage.ts';
import { holdBack, waitUntilQuiet } from '../steps/network.ts';
import { press, rest, tap, tapDimmed } from '../steps/olderPages.ts';
import { addressOf, answer, findUnderNotices, notice, sendNameAgain } from '../steps/projectPages.ts';

const ARCHITECTURE = 'АР — архитектурные решения';
const STRUCTURE = 'КЖ — конструкции железобетонные';
const SECTION = addressOf('project-psd', projects.sectionA);
const FOLDER = addressOf('project-psd', projects.sectionA, ARCHITECTURE);
const EMPTY = addressOf('project-psd', projects.house2);
const IN_FOLDER = ['Узлы и детали', 'План 1 этажа', 'План типового этажа', 'Фасад 1–12'];
const NO_ACCESS = 129;
const RAN_OUT = 214;
const REFUSAL = /You don't have access|У вас нет доступа/;
const LEFT_OVER = '.uploads .def-item, .def-processing, .kv-overflow-screen:not(.kv-overflow-page-popup)';

const PAGE = '.page-project-psd';
const POPUP = '.page-psd-create-popup';
const names = (page: Page, within = PAGE) =>
  expect.poll(() => page.locator(`${within} [data-ui-test=documentRowTitle]:visible`).allTextContents());
const row = (page: Page, name: string, within = PAGE) =>
  page.locator(`${within} [data-ui-test=documentRow]`).filter({ has: page.getByText(name, { exact: true }) });
const file = (name: string, content = 'a drawing') => ({ name, mimeType: 'image/png', buffer: Buffer.from(content) });
const upload = (page: Page, ...files: ReturnType<typeof file>[]) =>
  page.locator('.add-new-plan input').setInputFiles(files);

async function choose(page: Page, name: string, action: string, tapEntry = tap): Promise<void> {
  await tap(row(page, name).locator('.context-menu-btn button'));
  await tapEntry(page.locator(`[role=menuitem][data-action=${action}]`));
}

async function openTree(page: Page): Promise<void> {
  for (const button of ['.big-blue-btn', '.link-to-open-tree']) await tap(page.locator(button));
}

async function enterName(page: Page, name: string): Promise<void> {
  await page.locator('.new-name-edit-field').fill(name);
  await tap(page.locator('.apply-me'));
}

test.each([
  { locale: 'en', width: 1440, converting: 'Converting plan...', broken: 'Converting error' },
  { locale: 'ru', width: 390, converting: 'Идет конвертация...', broken: 'Ошибка конвертации' },
] as const)('a file becomes a plan before the eyes of a colleague, who downloads it: $locale', async (texts) => {
  const { locale, width } = texts;
  const { page, space } = await openApp({ as: 'orlova', at: EMPTY, locale, width });
  const { page: colleague } = await openApp({ as: 'clarke', at: EMPTY, locale, width, space });
  for (const each of [page, colleague]) await each.locator('.n-empty-list').waitFor();

  // The second upload lets the first one end.
  await space.setFaults(
    ...['POST /nrs/plan', 'CONVERT /plan'].map((match) => ({ match, nth: 1, hold: true as const })),
  );
  await upload(page, file('A & B.pdf'), file('virus.exe'));
  await notice(page, /PDF, DWG.* - virus\.exe/).waitFor();
  await page.locator('.uploads').getByText('100%').waitFor();
  await row(colleague, 'A & B').getByText(texts.converting).waitFor();
  await upload(page, file('Empty.dwg', ''));

  await row(colleague, 'A & B').getByText('PDF').waitFor();
  await row(page, 'Empty').getByText(texts.broken).waitFor();
  await page.locator('.uploads').waitFor({ state: 'hidden' });
  await expect
    .poll(async () => (await space.requests('POST /nrs/plan')).map(({ body }) => body))
    .toMatchObject([{ folderId: projects.house2.id, file: { name: 'A & B.pdf' } }, { file: { name: 'Empty.dwg' } }]);

  const download = colleague.waitForEvent('download');
  await choose(colleague, 'A & B', 'download');
  expect((await download).suggestedFilename()).toBe('A & B.pdf');
  expect(await readFile(await (await download).path(), 'utf8')).toBe('a drawing');
});

test('two versions of a drawing that have one name are told apart by the time of their upload', async () => {
  const { page } = await openApp({ as: 'orlova', at: EMPTY });
  await page.locator('.n-empty-list').waitFor();
  await upload(page, file('Floor 1.pdf'), file('Floor 2.pdf'), file('Floor 1.pdf'));
  await names(page).toEqual(['Floor 1', 'Floor 1', 'Floor 2']);
  const dates = page.locator(`${PAGE} [data-ui-test=documentRow] time`);
  const time = expect.stringMatching(/^\d\d\.\d\d\.\d{4} \d+:\d\d$/);
  await expect.poll(() => dates.allTextContents()).toEqual([time, time, '']);
  const question = answer(page);
  await tap(page.locator(`${PAGE} .context-menu-btn button`).first());
  await tap(page.locator('[role=menuitem][data-action=archive]'));
  expect(await question).toMatch(/\n\nFloor 1, \d\d\.\d\d\.\d{4} \d+:\d\d\n\n/);
});

test('on a phone a folder is made, renamed, found and entered, and its name stays as typed', async () => {
  const { page } = await openApp({ as: 'orlova', at: SECTION, locale: 'ru', phone: true });
  await names(page).toEqual([ARCHITECTURE, STRUCTURE]);
  await rest(page);
  await tap(page.getByRole('button', { name: 'Добавить папку' }));
  await enterName(page, 'A & <B>');
  await tap(page.getByRole('button', { name: 'Добавить папку' }));
  await enterName(page, ' ');
  await notice(page, 'Недопустимое название').waitFor();
  await tap(row(page, 'A & <B>').locator('.context-menu-btn button'));
  await expect.poll(() => findUnderNotices(page)).toEqual([]);
  const toLowerEdge = async () => {
    const menu = (await page.getByRole('menu').boundingBox())!;
    return page.viewportSize()!.height - menu.y - menu.height;
  };
  await expect.poll(toLowerEdge).toBeCloseTo(0, 0);
  await tap(page.getByRole('menuitem', { name: 'Переименовать' }));
  await expect.poll(() => page.locator('.new-name-edit-field').inputValue()).toBe('A & <B>');
  await enterName(page, 'A & <B> 2');
  await names(page).toEqual(['A & <B> 2', ARCHITECTURE, STRUCTURE]);

  const search = page.getByRole('textbox', { name: 'Поиск' });
  await search.fill('нет такого');
  await page.getByText('ничего не найдено').waitFor();
  await search.fill('& <b');
  await names(page).toEqual(['A & <B> 2']);
  await tap(row(page, 'A & <B> 2'));
  await page.getByRole('heading', { name: 'A & <B> 2' }).waitFor();
  await page.getByText('У вас пока нет документов').waitFor();
  await tap(page.getByRole('button', { name: 'Назад' }));
  await names(page).toEqual(['A & <B> 2', ARCHITECTURE, STRUCTURE]);
});

test('the popup copies a plan of another project and uploads a file; the buttons of both pages work after it', async () => {
  const { page } = await openApp({ as: 'admin', at: EMPTY });
  await page.locator('.n-empty-list').waitFor();
  await openTree(page);
  await tap(row(page, '../Корпус 2', POPUP));
  await tap(row(page, '../ЖК «Речной»', POPUP));
  await names(page, POPUP).toEqual(['North Quay Business Centre', 'ЖК «Речной»']);
  await tap(row(page, 'ЖК «Речной»', POPUP));
  await tap(row(page, 'Генплан', POPUP));
  await notice(page, 'Cloned').waitFor();
  await names(page).toEqual(['Генплан']);

  await tap(page.locator('.big-blue-btn'));
  await page.getByRole('button', { name: 'Create from project' }).waitFor();
  await page.locator(`${POPUP} input[type=file]`).setInputFiles(file('From the popup.pdf'));
  await page.locator(POPUP).waitFor({ state: 'hidden' });
  await upload(page, file('From the page.pdf'));
  await tap(page.locator('[data-ui-test=sectionJobs]'));
  await page.locator('.upload-plan input:enabled').setInputFiles(file('From the works.pdf'));
  await notice(page, 'Uploading to "Documents"').waitFor();
  await tap(page.locator('[data-ui-test=sectionDocuments]'));
  await names(page).toEqual(['From the page', 'From the popup', 'From the works', 'Генплан']);
});

test('what was archived here is restored, one request for each type, or erased', async () => {
  const { page, space } = await openApp({ as: 'admin', at: FOLDER });
  await names(page).toEqual(IN_FOLDER);
  expect(await findSerious(page, PAGE)).toEqual([]);
  const question = answer(page);
  await choose(page, 'Фасад 1–12', 'archive');
  expect(await question).toBe('Archive document?\n\nФасад 1–12\n\nThe issues on it are archived with it.');
  await names(page).toEqual(IN_FOLDER.slice(0, 3));
  await tap(page.locator('[data-ui-test=editBtn]'));
  for (const name of IN_FOLDER.slice(0, 2)) {
    void answer(page);
    await tap(row(page, name).locator('.btn-delete'));
    await row(page, name).waitFor({ state: 'hidden' });
  }

  const { page: archive } = await openApp({ as: 'admin', at: FOLDER, space, stored: { 'store-mode': 'restoreMode' } });
  await row(archive, 'Фасад 1–12').getByText('Deleted by: Me').waitFor();
  await expect.poll(() => archive.locator('.do-add-new-folder:visible, .big-blue-btn:visible').count()).toBe(0);
  await tap(row(archive, 'План типового этажа'));
  await notice(archive, "can't be opened in restore mode").waitFor();
  for (const name of IN_FOLDER.slice(0, 2)) await tap(row(archive, name).locator('.checkbox'));
  const confirmation = answer(archive);
  await tap(archive.getByRole('button', { name: 'Restore' }));
  expect(await confirmation).toContain('Узлы и детали,\nПлан 1 этажа');
  await names(page).toEqual(IN_FOLDER.slice(0, 3));
  await expect.poll(() => space.requests('POST /nrs/archive/restore')).toHaveLength(2);

  void answer(archive, 'ERASE');
  await choose(archive, 'Фасад 1–12', 'remove');
  await names(archive).toEqual(IN_FOLDER.slice(0, 3));
});

test('a contractor looks, but neither adds, renames, archives nor downloads: nothing is sent', async () => {
  const { page, space } = await openApp({
    as: 'petrov',
    at: addressOf('project-works', projects.sectionA),
    width: 390,
  });
  await tap(page.locator('.kv-container:not(.kv-slide) [data-ui-test=sectionDocuments]'));
  await tap(row(page, ARCHITECTURE));
  await names(page).toEqual(IN_FOLDER);
  await space.clearFaults();
  // In so low a window, the notices lie over the rows.
  await page.setViewportSize({ width: 390, height: 480 });
  const attempts: [attempt: () => Promise<void>, refusal: string][] = [
    [() => upload(page, file('a.pdf')), 'permission to create'],
    [() => choose(page, 'Узлы и детали', 'rename', tapDimmed), 'permission to rename'],
    [() => choose(page, 'План 1 этажа', 'archive', tapDimmed), 'permission to remove'],
    [() => choose(page, 'План 1 этажа', 'download', tapDimmed), 'permission to download'],
    [() => tapDimmed(page.getByRole('button', { name: 'Add Folder' })), 'permission to create'],
    [() => tapDimmed(page.locator('.big-blue-btn')), 'permission to create'],
    [() => tapDimmed(row(page, 'План 1 этажа').locator('.is-file')), 'permission to download'],
    [
      () => tap(page.locator('.edit-list')).then(() => tapDimmed(row(page, 'План 1 этажа').locator('.btn-delete'))),
      'permission to remove',
    ],
  ];
  for (const [attempt, refusal] of attempts) {
    await attempt();
    await notice(page, refusal).waitFor();
    await rest(page);
    await expect.poll(() => findUnderNotices(page)).toEqual([]);
    await notice(page, refusal).getByRole('button').click();
    await notice(page, refusal).waitFor({ state: 'hidden' });
  }
  await tap(page.locator('.view-list'));
  await tap(row(page, 'Узлы и детали'));
  await tap(row(page, 'Узел примыкания кровли'));
  await notice(page, 'Document under construction').waitFor();
  expect((await space.requests()).filter(({ method, path }) => method !== 'GET' || path.includes('download'))).toEqual(
    [],
  );
});

interface Action {
  action: string;
  match: string;
  act: (page: Page) => Promise<unknown>;
  /** Tries again, if not in the same way. */
  actAgain?: (page: Page) => Promise<unknown>;
  /** The names once the server has agreed. */
  after: string[];
}

const [DETAILS, FIRST_FLOOR, ...OTHER_PLANS] = IN_FOLDER as [string, string, ...string[]];
const ACTIONS: Action[] = [
  {
    action: 'an upload',
    match: 'POST /nrs/plan',
    act: (page) => upload(page, file('Я.pdf')),
    after: [...IN_FOLDER, 'Я'],
  },
  {
    action: 'a new folder',
    match: 'POST /nrs/folder',
    act: (page) => tap(page.locator('.do-add-new-folder')).then(() => enterName(page, 'A')),
    actAgain: (page) => sendNameAgain(page, 'A'),
    after: ['A', ...IN_FOLDER],
  },
  {
    action: 'a new name',
    match: 'PATCH /nrs/folder',
    act: (page) => choose(page, DETAILS, 'rename').then(() => enterName(page, 'A')),
    async actAgain(page) {
      await page.goBack();
      await tap(page.locator('[data-ui-test=cancelButton]'));
      await sendNameAgain(page, 'A');
    },
    after: ['A', FIRST_FLOOR, ...OTHER_PLANS],
  },
  {
    action: 'a download',
    match: 'GET /nrs/download',
    act: (page) => choose(page, FIRST_FLOOR, 'download'),
    after: IN_FOLDER,
  },
  {
    action: 'archiving',
    match: 'DELETE /nrs/plan',
    act: (page) => Promise.all([answer(page), choose(page, FIRST_FLOOR, 'archive')]),
    after: [DETAILS, ...OTHER_PLANS],
  },
  {
    action: 'a copy',
    match: 'POST /nrs/plan/copy',
    async act(page) {
      if (!(await page.locator(POPUP).isVisible())) await openTree(page);
      await tap(row(page, FIRST_FLOOR, POPUP));
    },
    after: [DETAILS, FIRST_FLOOR, FIRST_FLOOR, ...OTHER_PLANS],
  },
];

test.each(ACTIONS.map((action, index) => ({ ...action, ...SCREENS[index % 2]! })))(
  'the server refuses $action once: the user is told, the list is as before, and he tries again ($locale)',
  async ({ match, act, actAgain = act, after, locale, width }) => {
    const { page, space } = await openApp({ as: 'orlova', at: FOLDER, locale, width });
    await names(page).toEqual(IN_FOLDER);
    await space.setFaults({ match, nth: 1, refuse: NO_ACCESS });
    await act(page);
    await notice(page, REFUSAL).getByRole('button').click();
    await names(page).toEqual(IN_FOLDER);
    await expect.poll(() => page.locator(LEFT_OVER).count()).toBe(0);

    await actAgain(page);
    await expect.poll(async () => (await space.requests(match))[1]?.status).toBe(200);
    await names(page).toEqual(after);
  },
);

test.each([
  ['orlova', 'restore', 'Me', ['Старая версия']],
  ['admin', 'remove', 'Марина Орлова', []],
])('the archive refuses %s once to %s a folder', async (as, action, archivedBy, left) => {
  const { page, space } = await openApp({ as, at: SECTION, stored: { 'store-mode': 'restoreMode' } });
  const act = () => Promise.all([answer(page, 'erase'), choose(page, 'Старая версия', action)]);
  const archiving = row(page, 'Старая версия').getByText(`Deleted by: ${archivedBy}`);
  await names(page).toEqual([ARCHITECTURE, STRUCTURE, 'Старая версия']);
  await space.setFaults({ match: 'POST /nrs/archive/*', nth: 1, refuse: NO_ACCESS });
  await act();
  await notice(page, REFUSAL).waitFor();
  await archiving.waitFor();

  await act();
  await archiving.waitFor({ state: 'hidden' });
  await names(page).toEqual([ARCHITECTURE, STRUCTURE, ...left]);
});

test('an impatient second tap makes no second copy; Escape leaves the tree, then the popup', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: FOLDER });
  await names(page).toEqual(IN_FOLDER);
  await openTree(page);
  await press(page, 'Escape');
  await page.locator('.link-to-open-tree').waitFor();
  await press(page, 'Escape');
  await page.locator(POPUP).waitFor({ state: 'hidden' });

  await openTree(page);
  await names(page, POPUP).toContain(FIRST_FLOOR);
  const held: Route[] = [];
  await page.route(/\/nrs\/project\?/, (route) => void held.push(route), { times: 2 });
  for (const _ of [1, 2]) await tap(row(page, FIRST_FLOOR, POPUP));
  await expect.poll(() => held).toHaveLength(2);
  await Promise.all(held.map((route) => route.continue()));
  await names(page).toEqual([DETAILS, FIRST_FLOOR, FIRST_FLOOR, ...OTHER_PLANS]);
  await expect.poll(() => space.requests('POST /nrs/plan/copy')).toHaveLength(1);
});

test('a token that has run out costs neither an upload nor a download', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: FOLDER });
  await names(page).toEqual(IN_FOLDER);
  await space.setFaults(
    ...['POST /nrs/plan', 'GET /nrs/download'].map((match) => ({ match, nth: 1, refuse: RAN_OUT })),
  );
  await upload(page, file('Я.pdf'));
  await names(page).toEqual([...IN_FOLDER, 'Я']);
  await row(page, 'Я').getByText('PDF').waitFor();
  await Promise.all([page.waitForEvent('download'), choose(page, 'Я', 'download')]);
});

test('each plan that a lost connection has kept from the server is named, also by the first notices of the page', async () => {
  const { page } = await openApp({ as: 'orlova', at: FOLDER });
  await names(page).toEqual(IN_FOLDER);
  await waitUntilQuiet(page);
  await page.context().setOffline(true);
  await upload(page, file('A.pdf'), file('B.pdf'));
  for (const name of ['A.pdf', 'B.pdf']) await notice(page, name).getByRole('button').click();
});

test('an upload ends with the session: the next user sees nothing of it', async () => {
  const { page } = await openApp({ as: 'orlova', at: FOLDER });
  await names(page).toEqual(IN_FOLDER);
  await page.route(/\/nrs\/plan$/, () => {});
  await upload(page, file('Secret.pdf'));
  await page.getByText('Secret.pdf').waitFor();
  await goTo(page, '#/app-settings');
  await Promise.all([answer(page), tap(page.locator('.kv-container:not(.kv-slide) .do-logout'))]);
  await page.locator('.kv-container:not(.kv-slide) #email').waitFor();
  await logIn(page, 'clarke');
  await expectDashboardOf(page, 'James Clarke');
  await goTo(page, FOLDER);
  await names(page).toEqual(IN_FOLDER);
  await expect.poll(() => page.getByText('Secret.pdf').count()).toBe(0);
});

test('a folder that is slow shows no rows of another, and its late answer never shows elsewhere', async () => {
  const { page } = await openApp({ as: 'orlova', at: SECTION });
  await names(page).toEqual([ARCHITECTURE, STRUCTURE]);
  const held: Route[] = [];
  await page.route(/\/nrs\/plan\?.*FOLDER/, (route) => void held.push(route));
  await tap(row(page, ARCHITECTURE));
  await page.locator(`${PAGE} .skeleton-rows`).waitFor();
  await names(page).toEqual([]);
  await expect.poll(() => held).not.toEqual([]);

  await page.goBack();
  await names(page).toEqual([ARCHITECTURE, STRUCTURE]);
  await Promise.all(held.flatMap((route) => [route.continue(), route.request().response()]));
  await tap(page.getByRole('heading', { name: 'Documents:' }));
  await names(page).toEqual([ARCHITECTURE, STRUCTURE]);

  // A reload of the same place keeps its rows, and shows that it runs.
  const loading = page.locator(PAGE).getByRole('progressbar', { name: 'Loading' });
  await expect.poll(() => loading.count()).toBe(0);
  const folders = await holdBack(page, /\/nrs\/folder\?/);
  await page.getByRole('textbox', { name: 'Search' }).fill('КЖ');
  await loading.waitFor();
  await names(page).toEqual([ARCHITECTURE, STRUCTURE]);
  folders.release();
  await names(page).toEqual([STRUCTURE]);
  await expect.poll(() => loading.count()).toBe(0);
});
