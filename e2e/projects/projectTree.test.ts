import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect, type Connection } from '../../local/server/http/connect.ts';
import { entityPath } from '../../local/server/state/entityPath.ts';
import { projects } from '../../local/server/sample/places.ts';
import { findSerious } from '../steps/findSerious.ts';
import { assignRole } from '../steps/assignRole.ts';
import { openApp, Space } from '../steps/journey.ts';
import { goTo, logIn } from '../steps/loginPage.ts';
import { waitUntilQuiet } from '../steps/network.ts';
import { press, rest, tap } from '../steps/olderPages.ts';
import { addressOf, answer, notice } from '../steps/projectPages.ts';

const [RIVERSIDE, QUAY, SCHOOL] = ['ЖК «Речной»', 'North Quay Business Centre', 'Школа на 825 мест'] as const;
const PARKING = 'Подземный паркинг';
const [ARCHITECTURE, STRUCTURE] = ['АР — архитектурные решения', 'КЖ — конструкции железобетонные'] as const;
const FACADE = 'Фасад 1–12';
const DASHBOARD = '#/dashboard-projects';

/** The page that is shown, once it has slid in. */
const shown = (page: Page) => page.locator('.kv-container:not(.kv-slide)');
const textsOf = (selector: string) => (page: Page) =>
  expect.poll(() => shown(page).locator(`${selector}:visible`).allTextContents());
const roots = textsOf('.page-dashboard-projects .project-title');
const works = textsOf('.work-name');
const documents = textsOf('[data-ui-test=documentRowTitle]');

const rootRow = (page: Page, name: string) =>
  page.locator('.page-dashboard-projects .project-row').filter({ has: page.getByText(name, { exact: true }) });
const openWork = (page: Page, name: string) => tap(page.locator('.work-name').getByText(name, { exact: true }));
const openDocuments = (page: Page) => tap(shown(page).locator('[data-ui-test=sectionDocuments]'));
const star = (page: Page, pressed: boolean) =>
  shown(page).getByRole('button', { name: /Favourite|В избранное/, pressed });

async function visit(page: Page, address: string): Promise<void> {
  await goTo(page, address);
  await shown(page)
    .locator(`.page-${address.split('/')[1]}`)
    .waitFor();
  await rest(page);
}

async function showArchive(page: Page, isShown: boolean): Promise<void> {
  await visit(page, '#/app-settings');
  const toggle = shown(page).locator('.checkbox-show-archived');
  await expect.poll(() => toggle.isChecked()).toBe(!isShown);
  await toggle.setChecked(isShown);
  await page.locator(isShown ? 'body.mode-restore' : 'body.mode-main').waitFor();
  await visit(page, DASHBOARD);
}

async function chooseForRoot(page: Page, name: string, action: string): Promise<void> {
  await tap(rootRow(page, name).locator('.context-menu-btn button'));
  await tap(page.locator(`.context-menu [data-action=${action}]`));
}

const move = (admin: Connection, type: string, id: unknown, value: unknown) =>
  admin.send('PATCH', `/nrs/${type}`, { ids: [id], patch: [{ op: 'replace', path: '/ancestry', value }] });

test('an archived project is restored with its contents, counts and star; the next user gets neither archive nor mode', async () => {
  const { page, space, errors } = await openApp({ as: 'admin', locale: 'ru' });
  const admin = await connect(space.url, 'admin');
  await admin.send('POST', '/nrs/project', { id: 'draft', name: 'Черновик', ancestry: entityPath(projects.house1) });
  await admin.send('DELETE', '/nrs/project', ['draft']);
  const counters = () => rootRow(page, RIVERSIDE).locator('.n-ct').allTextContents();
  await expect.poll(async () => (await counters())[0]).toMatch(/^[1-9]/);
  const counted = await counters();
  await visit(page, addressOf('project-works', projects.quay));
  await tap(star(page, false));
  await star(page, true).waitFor();

  await showArchive(page, true);
  await roots(page).toEqual([RIVERSIDE, QUAY, SCHOOL]);
  await showArchive(page, false);
  await roots(page).toEqual([RIVERSIDE, QUAY]);
  await Promise.all([answer(page), chooseForRoot(page, RIVERSIDE, 'archive')]);
  await roots(page).toEqual([QUAY]);

  await showArchive(page, true);
  await rootRow(page, RIVERSIDE).getByText('Удалил(а): Я').waitFor();
  expect(await findSerious(page, 'html')).toEqual([]);
  // The mode outlasts a restart.
  await page.reload();
  await rootRow(page, RIVERSIDE).waitFor();
  await rest(page);
  await tap(rootRow(page, RIVERSIDE).locator('.project-title'));
  await openWork(page, 'Корпус 1');
  await works(page).toEqual(['Секция А', 'Секция Б', 'Черновик']);
  await expect.poll(() => shown(page).locator('.is-archived .work-name').count()).toBe(3);

  await visit(page, DASHBOARD);
  await chooseForRoot(page, RIVERSIDE, 'restore');
  await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
  await expect.poll(() => rootRow(page, RIVERSIDE).getAttribute('class')).not.toContain('def-entity-deleted');

  // The house is live again, so the work that was archived separately may be restored.
  await visit(page, addressOf('project-works', projects.house1));
  await shown(page).locator('.work-row', { hasText: 'Черновик' }).locator('.work-menu button').click();
  await page.getByRole('menuitem', { name: 'Восстановить', disabled: false }).waitFor();
  await press(page, 'Escape');
  await showArchive(page, false);
  await expect.poll(counters).toEqual(counted);
  for (const [project, name] of [
    [projects.quay, QUAY],
    [projects.riverside, RIVERSIDE],
  ] as const) {
    await visit(page, addressOf('project-works', project));
    await page.getByRole('heading', { name }).waitFor();
    await star(page, true).waitFor();
  }
  for (const name of ['Корпус 1', 'Секция А']) await openWork(page, name);
  await openDocuments(page);
  await documents(page).toEqual([ARCHITECTURE, STRUCTURE]);
  expect(errors).toEqual([]);

  await showArchive(page, true);
  await roots(page).toEqual([RIVERSIDE, QUAY, SCHOOL]);
  await visit(page, '#/app-settings');
  await Promise.all([answer(page), tap(shown(page).locator('.do-logout'))]);
  await shown(page).locator('#email').waitFor();
  await logIn(page, 'guest');
  await roots(page).toEqual([PARKING]);
  await showArchive(page, true);
  await waitUntilQuiet(page);
  await roots(page).toEqual([PARKING]);
});

test('a new project gets a work and folders, and its copy has them too; a star that the server misses stays off', async () => {
  const { page, space } = await openApp({ as: 'admin', at: addressOf('project-works', projects.parking) });
  async function add(button: string, name: string): Promise<void> {
    await tap(shown(page).locator(button));
    await page.getByRole('dialog').getByRole('textbox').fill(name);
    await press(page, 'Enter');
  }
  await page.locator('.works-empty').waitFor();
  await add('.add-new-project', 'Школа');
  await openWork(page, 'Школа');
  await page.getByRole('heading', { name: 'Школа' }).waitFor();
  await add('.add-new-project', 'Спортзал');
  await works(page).toEqual(['Спортзал']);
  await openDocuments(page);
  await add('.do-add-new-folder', 'Чертежи');
  await tap(shown(page).locator('[data-ui-test=documentRow]').getByText('Чертежи'));
  await page.getByRole('heading', { name: 'Чертежи' }).waitFor();
  await add('.do-add-new-folder', 'Узлы');
  await documents(page).toEqual(['Узлы']);

  await visit(page, addressOf('project-works', projects.parking));
  await works(page).toEqual(['Школа']);
  await page.locator('.work-menu button').click();
  await rest(page);
  await page.getByRole('menuitem', { name: 'Duplicate' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Yes' }).click();
  await openWork(page, 'Школа (копия)');
  await works(page).toEqual(['Спортзал']);
  await tap(star(page, false));
  await star(page, true).waitFor();
  await openDocuments(page);
  await documents(page).toEqual(['Чертежи']);

  await visit(page, addressOf('project-works', projects.quay));
  await page.getByRole('heading', { name: QUAY }).waitFor();
  await space.setFaults({ match: 'POST /nrs/favorite', drop: true });
  await tap(star(page, false));
  await notice(page, 'connection').waitFor();
  await star(page, false).waitFor();
});

test("a manager's lists follow what others move and archive, and the rights that she loses and regains", async () => {
  const { page, space } = await openApp({ as: 'orlova', at: addressOf('project-psd', projects.sectionA) });
  const admin = await connect(space.url, 'admin');
  await documents(page).toEqual([ARCHITECTURE, STRUCTURE]);
  const [folder] = await admin.read(`/folder?name=${ARCHITECTURE}`);
  const [plan] = await admin.read(`/plan?name=${FACADE}`);
  await move(admin, 'plan', plan!.id, folder!.ancestry);
  await admin.send('DELETE', '/nrs/folder', [folder!.id]);
  await documents(page).toEqual([STRUCTURE, FACADE]);

  await visit(page, addressOf('project-works', projects.riverside));
  await works(page).toEqual(['Корпус 1', 'Корпус 2', PARKING]);
  await admin.send('DELETE', '/nrs/project', [projects.house1.id]);
  await works(page).toEqual(['Корпус 2', PARKING]);
  await move(admin, 'project', projects.house2.id, entityPath(projects.quay));
  await works(page).toEqual([PARKING]);
  await visit(page, DASHBOARD);
  await roots(page).toEqual([RIVERSIDE]);

  await visit(page, addressOf('project-settings', projects.riverside));
  const name = shown(page).locator('.page-project-settings').getByRole('textbox').first();
  await expect.poll(() => name.isEditable()).toBe(true);
  const [role] = await admin.read('/role?name=Руководство участка');
  await admin.send('POST', '/nrs/permission', { roleId: role!.id, policy: ['project:read', 'folder:read'] });
  await expect.poll(() => name.isEditable()).toBe(false);

  await visit(page, DASHBOARD);
  await assignRole(space, 'Руководство участка', projects.riverside, []);
  await page.getByText('You have no projects yet').waitFor();
  await assignRole(space, 'Руководство участка', projects.riverside, ['orlova']);
  await roots(page).toEqual([RIVERSIDE]);
});

test('a guest is given a section, loses a plan of it and gets it back after an outage, then loses the section', async () => {
  const space = new Space();
  const admin = await connect(space.url, 'admin');
  const { page } = await openApp({ as: 'guest', space });
  await roots(page).toEqual([PARKING]);
  await assignRole(space, 'Подрядчики', projects.sectionA, ['guest']);
  // Only a second full load brings the projects above the section, which he may not read.
  const loads = async () =>
    (await space.requests('GET /rs/manifest/')).filter(({ path }) => path.endsWith('/manifest/'));
  await expect.poll(async () => (await loads()).length).toBeGreaterThan(1);
  await tap(rootRow(page, 'Секция А').locator('.project-title'));
  await page.getByRole('heading', { name: 'Секция А' }).waitFor();
  await openDocuments(page);
  await tap(shown(page).getByText(ARCHITECTURE));
  await documents(page).toContain(FACADE);

  // The guest may read nothing in the house but his section.
  const [plan] = await admin.read(`/plan?name=${FACADE}`);
  await move(admin, 'plan', plan!.id, projects.sectionA.ancestry);
  await documents(page).not.toContain(FACADE);
  await waitUntilQuiet(page);

  await space.clearFaults();
  await space.setFaults({ match: 'GET /nrs/plan*', drop: true });
  await move(admin, 'plan', plan!.id, plan!.ancestry);
  // More requests than the app's and the browser's own retries of a single one.
  await expect.poll(async () => (await space.requests('GET /nrs/plan')).length).toBeGreaterThan(15);
  await space.clearFaults();
  await documents(page).toContain(FACADE);

  await assignRole(space, 'Подрядчики', projects.sectionA, []);
  await roots(page).toEqual([PARKING]);
});
