import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../local/server/http/connect.ts';
import { idOf } from '../local/server/sample/idOf.ts';
import { projects, sheets } from '../local/server/sample/places.ts';
import { findScheduleTask } from '../local/server/sample/schedules.ts';
import { findStored } from './findStored.ts';
import { listOf, row } from './steps/formPages.ts';
import { openApp, type Space } from './steps/journey.ts';
import { accountOf, expectDashboardOf, goTo, hashOf, logIn, SCREENS } from './steps/loginPage.ts';
import { rest, tap } from './steps/olderPages.ts';
import { pageAddresses } from './steps/pageAddresses.ts';
import { awaitSheet, planId } from './steps/planEditor.ts';
import { addressOf, answer } from './steps/projectPages.ts';
import { watchFor } from './steps/watchFor.ts';

/** The second user has no part in the first one's project. */
const PLACES = /Cable tray|Superstructure|Steel frame|Business Centre|Quayside|Tower A|Floors 1|Lighting/;
const INSPECTION = 'Earthing of the roof plant';
const SECRETS = new RegExp(
  `${PLACES.source}|Floor 3, east wing|Electrical|James Clarke|Анна Соколова|inspect\\.example|${INSPECTION}`,
);
const FILE = 'Tarnell/temp/secret.txt';
/** Without the films of the first visit. */
const SEEN = { isOpenOnboardingSchedule: 'false' };

type Visit = [address: string, text: string | RegExp];

const folderId = (project: { id: string }, name: string) => ({ id: idOf(`folder ${project.id} ${name}`) });
const electrical = folderId(projects.floors, 'Electrical');
const architecture = folderId(projects.sectionA, 'АР — архитектурные решения');

const FIRST_VISITS: Visit[] = [
  [addressOf('project-settings', projects.quay), 'Business Centre'],
  [addressOf('project-psd', projects.floors, 'Electrical'), 'Lighting'],
  [addressOf('project-remarks', projects.quay), 'Cable tray'],
  [addressOf('project-attachments', projects.quay), 'Tray-C4'],
  [addressOf('project-analytics', projects.quay), 'Business Centre'],
  [addressOf('project-ic', projects.quay), 'James Clarke'],
  [addressOf('project-works', projects.quay), 'Tower A'],
];
/** These show each user his own. */
const OWN_PAGES: Visit[] = [
  ['#/favorite', 'Tower A'],
  ['#/user', /Main information|Основная информация/],
  ['#/report-list', 'Snagging list'],
  ['#/schedule', INSPECTION],
];
const boardOf = (title: string) => `#/checkboard/checkboard-id=${idOf(`checkboard ${title}`)}`;
const checklistsOf = (form: string) => `#/checklist-instances/form-id=${idOf(`form ${form}`)}`;
const FIRST_FORMS: Visit[] = [
  ['#/checkboard-list', 'Tower A'],
  [boardOf('Tower A: façade by elevation'), 'Brackets'],
  ['#/checklist-types', 'Site safety walk'],
  [checklistsOf('safety-walk'), 'Floor 3, east wing'],
];
const SECOND_FORMS: Visit[] = [
  [boardOf('Корпус 1: отделка и инженерные сети по этажам'), 'Перегородки'],
  ['#/checklist-types', 'Осмотр строительных лесов'],
  [checklistsOf('scaffold-check'), 'Въезд в паркинг'],
];
const FIRST_PLAN: Visit = [`#/editor/pl=${planId(electrical, 'Lighting, floor 3')}`, 'Lighting, floor 3'];
const PLAN_POPUPS = ['plan-options', 'layers'] as const;
const FIRST_LIST: Visit = [addressOf('project-all-psd', projects.floors), 'Lighting, floor 3'];
const FIRST_SCHEDULE: Visit = ['#/msp-tasks', 'Superstructure'];
const SECOND_SCHEDULE: Visit = ['#/msp-tasks', 'Фундаментная плита'];
const SECOND_VISITS: Visit[] = [
  [addressOf('project-works', projects.house1), 'Секция Б'],
  [addressOf('project-remarks', projects.house1), 'Трещина в штукатурке'],
  [addressOf('project-psd', projects.sectionA), 'архитектурные решения'],
  [addressOf('project-all-psd', projects.sectionA), 'План 1 этажа'],
  [`#/editor/pl=${planId(architecture, 'План 1 этажа')}`, 'План 1 этажа'],
  [addressOf('project-settings', projects.sectionB), 'Секция Б'],
  ['#/favorite', 'Здесь появятся'],
  ['#/user', 'Основная информация'],
  ['#/report-list', 'Ни одного документа'],
];

const pageOf = (address: string) => address.split('/')[1];

async function visit(page: Page, visits: readonly Visit[]): Promise<void> {
  for (const [address, text] of visits) {
    await goTo(page, address);
    await page
      .locator(`.kv-container:not(.kv-slide) .page-${pageOf(address)}`)
      .getByText(text)
      .locator('visible=true')
      .first()
      .waitFor();
    await rest(page);
  }
}

async function passThroughFurtherPages(page: Page): Promise<void> {
  for (const address of FURTHER_PAGES) {
    await goTo(page, address);
    await rest(page);
  }
}

/** The popups of a plan keep their elements, and an address opens them also where the plan fails. */
async function openPlanPopups(page: Page): Promise<void> {
  for (const popup of PLAN_POPUPS) {
    await goTo(page, `${FIRST_PLAN[0]}/${popup}=${popup}`);
    await page.locator(`.page-${popup}`).waitFor();
    await goTo(page, FIRST_PLAN[0]);
    await page.locator(`.page-${popup}`).waitFor({ state: 'hidden' });
  }
}

/** Opens the task dialog, and leaves it by the next address. */
async function readTask(page: Page, index: number, title: string): Promise<void> {
  await goTo(page, `#/edit-task/task-id=${idOf(`task ${index}`)}`);
  await page.getByRole('dialog').locator('textarea', { hasText: title }).first().waitFor();
}

async function openComments(page: Page): Promise<Locator> {
  await readTask(page, 8, 'Ограждение');
  await page.getByRole('tab', { name: 'Комментарии' }).click();
  return page.getByRole('textbox', { name: 'Написать комментарий' });
}

async function search(page: Page, text: string, found: string): Promise<void> {
  await tap(page.locator('.menu-search:visible'));
  await page.locator('.search-field').fill(text);
  await page.locator('.page-search-popup [data-id]', { hasText: found }).first().waitFor();
  await tap(page.locator('.page-search-popup .btn-close'));
}

/** Taps a document that nobody has tapped yet. Without the right to add plans, its mark tells of a failure. */
async function takeFromLoodsman(page: Page, project: { id: string }): Promise<void> {
  await visit(page, [[`#/loodsman/pj=${project.id}`, 'Корпус 2']]);
  const row = (text: string) => page.locator('.page-loodsman .loodsman-row', { hasText: text });
  await tap(row('Корпус 2'));
  await tap(row('Фасады').and(page.locator('.state-ready')));
  await row('Фасады').and(page.locator('.state-normal, .state-error')).waitFor();
}

const FLOORS = `#/view/view-id=${idOf('view floors')}`;
const VIEWS: Visit[] = [
  ['#/view-list', 'Этажи'],
  [FLOORS, '1 этаж'],
];

/** The steps of the journey open these in other ways. The last two belong to the login. */
const OPENED_BY_STEPS = new Set<string>([
  ...[...FIRST_VISITS, ...OWN_PAGES, ...FIRST_FORMS, ...VIEWS, FIRST_PLAN, FIRST_LIST, FIRST_SCHEDULE].map(
    ([address]) => pageOf(address),
  ),
  ...PLAN_POPUPS,
  ...['dashboard-projects', 'edit-task', 'loodsman', 'search', 'app-settings', 'login', 'successLogin'],
]);
/** No address opens these popups. Each is filled anew by the page under it. */
const WITHOUT_ADDRESS = new Set<string>([
  'task-job-type-popup',
  'task-contract-popup',
  'task-create-popup',
  'new-item-name-popup',
  'bim-object',
]);
/** What the addresses of the sample's pages lead to, and the same in the first user's project. */
const COUNTERPARTS = new Map([
  [projects.riverside.id, projects.quay.id],
  [projects.house1.id, projects.towerA.id],
  [projects.sectionA.id, projects.floors.id],
  [planId(architecture, 'План 1 этажа'), planId(electrical, 'Lighting, floor 3')],
  [sheets.firstFloor.id, sheets.lighting.id],
  [idOf('task 0'), idOf('task 15')],
  [idOf('attachment 0 Холл-1'), idOf('attachment 15 Tray-C4')],
  [findScheduleTask(projects.sectionA, '1.1').id, findScheduleTask(projects.quay, '1.1').id],
]);
const FURTHER_PAGES = Object.entries(pageAddresses)
  .filter(([id]) => !OPENED_BY_STEPS.has(id) && !WITHOUT_ADDRESS.has(id))
  .map(([, address]) => address.replace(/\w+/g, (word) => COUNTERPARTS.get(word) ?? word));

async function filterView(page: Page): Promise<void> {
  await visit(page, VIEWS);
  await tap(page.locator('[data-ui-test=filterButton]'));
  await page.getByRole('dialog').getByRole('button', { name: 'Этаж' }).click();
  await page.getByRole('dialog').getByRole('textbox').fill('Tower A');
  await tap(page.locator('[data-ui-test=applyButton]'));
  await page.locator('[data-ui-test=filterChip]').getByText('Tower A').waitFor();
}

async function openSettings(page: Page): Promise<void> {
  await tap(page.locator('.menu-action:visible'));
  await tap(page.getByRole('dialog').getByText(/^(Settings|Настройки)$/));
  await page.locator('.kv-container:not(.kv-slide) .page-app-settings').waitFor();
  await rest(page);
}

async function logOut(page: Page): Promise<void> {
  void answer(page);
  await tap(page.locator('.do-logout'));
  if (await page.evaluate(() => Boolean(globalThis.phoneBridge))) await tap(page.locator('dialog button').first());
}

/** Ends the session without a purge: it might be the same user who goes on. */
async function followResetLink(page: Page, space: Space): Promise<void> {
  const { email, password } = accountOf('petrov');
  await (await connect(space.url, 'guest')).send('POST', '/nrs/login/forgot', { email });
  const { hash } = new URL((await space.mails())[0]!.link);
  await page.evaluate(`handleOpenURL('tarnell:///${hash}')`);
  await tap(page.locator('dialog button').first());
  const field = page.locator('.kv-container:not(.kv-slide) #new-password');
  await field.fill(password);
  await field.press('Enter');
}

test.each([
  { ...SCREENS[0], user: 'admin', phone: true, by: 'a logout', leave: logOut },
  { ...SCREENS[1], phone: false, by: 'a logout', leave: logOut },
  { ...SCREENS[1], phone: true, by: 'a mailed link', leave: followResetLink },
])(
  'after $by the next user finds nothing of the former, not even while his pages load: $locale, phone $phone',
  async ({ user, phone, leave, locale, width }) => {
    const { page, space } = await openApp({
      locale,
      phone,
      stored: phone ? { 'subnet-domain': 'none.example' } : {},
      plain: SEEN,
    });
    await page.setViewportSize({ width, height: 800 });
    await logIn(page, user);
    await page.getByText('Business Centre').waitFor();
    await readTask(page, 15, 'Cable tray');
    await visit(page, [FIRST_PLAN]);
    await awaitSheet(page);
    await openPlanPopups(page);
    await passThroughFurtherPages(page);
    await visit(page, [FIRST_LIST, ...OWN_PAGES, ...FIRST_FORMS, FIRST_SCHEDULE]);
    await page.locator('.msp-top .search-field').fill('steel');
    await takeFromLoodsman(page, projects.quay);
    // A phone has no views.
    if (!phone) await filterView(page);
    await visit(page, FIRST_VISITS);
    await search(page, 'floors', 'Floors 1');
    await page.evaluate(async (file) => {
      const files = globalThis.phoneBridge?.files;
      await files?.write(files.dataFolder + file, 'Tower A');
    }, FILE);

    await openSettings(page);
    await leave(page, space);
    await page.locator('.kv-container:not(.kv-slide) #email').waitFor();

    const seen = await watchFor(page, SECRETS);
    await space.setFaults({ match: 'GET /nrs/*', delay: 300 });
    await logIn(page, 'petrov');
    await expectDashboardOf(page, 'Игорь Петров');
    await expect.poll(() => hashOf(page)).toBe('#/dashboard-projects');
    // The browser's history still leads there.
    for (const [address] of FIRST_VISITS) {
      await goTo(page, address);
      await page.locator(`.page-${pageOf(address)}.show-item-removed`).waitFor();
    }
    await goTo(page, FIRST_PLAN[0]);
    await page
      .getByRole('alert')
      .filter({ hasText: /No data for plan|Нет данных плана|доступ|permission/ })
      .waitFor();
    await openPlanPopups(page);
    await passThroughFurtherPages(page);
    await visit(page, SECOND_VISITS.slice(0, 1));
    await search(page, 'секция', 'Секция А');
    await readTask(page, 8, 'Ограждение');
    await takeFromLoodsman(page, projects.house1);
    await visit(page, [...SECOND_VISITS.slice(1), ...SECOND_FORMS, SECOND_SCHEDULE, ...(phone ? [] : VIEWS)]);
    await openSettings(page);
    await expect.poll(() => seen()).toEqual([]);

    // The tables of a phone also hold what the second one may see too, such as checkboards and inspections.
    const kept = await findStored(page, phone ? PLACES : SECRETS);
    expect(kept.filter((each) => !each.startsWith('local-phone-rows'))).toEqual([]);
    // Both may see all inspections.
    await visit(page, [['#/schedule', INSPECTION]]);
  },
);

test('a form that is open when the session is ended from outside goes with it, and the next one is in the name of its user', async () => {
  const { page, space } = await openApp({ as: 'petrov', locale: 'ru' });
  await expectDashboardOf(page, 'Игорь Петров');
  await (await openComments(page)).fill('Колонна В-4');
  await goTo(page, listOf('concrete-pour'));
  const plus = page.locator('[data-ui-test=addFormInstance]');
  const responsible = page.getByRole('group', { name: 'Ответственный' });
  await plus.click();
  await responsible.getByText('Игорь Петров').waitFor();
  await page.getByLabel('Конструкция').fill('Колонна В-4');

  const admin = await connect(space.url, 'admin');
  await admin.send('DELETE', '/nrs/user', [accountOf('petrov').id]);
  await page.locator('.kv-container:not(.kv-slide) #email').waitFor();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  const seen = await watchFor(page, /Колонна В-4/);
  await logIn(page, 'orlova');
  await expectDashboardOf(page, 'Марина Орлова');
  expect(await (await openComments(page)).inputValue()).toBe('');
  await goTo(page, listOf('concrete-pour'));
  await plus.click();
  await responsible.getByText('Марина Орлова').waitFor();
  await page.getByLabel('Конструкция').fill('Ригель');
  await page.getByLabel('Объём').fill('2');
  await page.getByLabel('Класс бетона').click();
  await page.getByRole('option', { name: 'B25' }).click();
  await page.getByRole('radio', { name: 'Плёнка' }).click();
  await page.locator('[data-ui-test=applyCreateButton]').click();
  await row(page, 'Ригель').waitFor();
  const [request] = await space.requests('POST /platform/form-instances');
  expect(request!.body).toMatchObject({ owner: accountOf('orlova').id });
  await expect.poll(() => seen()).toEqual([]);
});

test('the filters and the open form of the inspections go with the session, and the next request has its own author', async () => {
  const { page, space } = await openApp({ as: 'petrov', locale: 'ru', at: '#/schedule', plain: SEEN });
  const card = (title: string) => page.locator('[data-ui-test=inspectionRequest]').filter({ hasText: title });
  const work = page.getByLabel('Что проверить');
  await card(INSPECTION).waitFor();
  await page.keyboard.press('Control+f');
  await page.getByRole('searchbox').fill('roof plant');
  await page.keyboard.press('Enter');
  await card('Анкеровка выпусков колонн').waitFor({ state: 'detached' });
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await page.keyboard.press('c');
  await work.fill('Колонна В-4');

  await (await connect(space.url, 'admin')).send('DELETE', '/nrs/user', [accountOf('petrov').id]);
  await page.locator('.kv-container:not(.kv-slide) #email').waitFor();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  const seen = await watchFor(page, /Колонна В-4|roof plant/);
  await logIn(page, 'orlova');
  await expectDashboardOf(page, 'Марина Орлова');
  await expect.poll(() => seen()).toEqual([]);

  await goTo(page, '#/schedule');
  await card('Анкеровка выпусков колонн').waitFor();
  await page.keyboard.press('c');
  await work.fill('Ригель');
  await page.getByRole('group', { name: 'Проверяющие' }).getByRole('button').first().click();
  await page.getByRole('dialog').last().getByText('James Clarke').click();
  await page.getByRole('dialog').last().getByRole('button', { name: 'Готово' }).click();
  await page.locator('[data-ui-test=applyCreateButton]').click();
  await card('Ригель').waitFor();
  const [request] = await space.requests('POST /platform/inspection-schedule-requests');
  expect(request!.body).toMatchObject({ owner: accountOf('orlova').id });
});
