import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../local/server/connect.ts';
import { accounts } from '../local/server/sample/accounts.ts';
import { openApp, Space } from './journey.ts';

const AT = '#/gallery/section=store';
const [RIVERSIDE, QUAY, SCHOOL] = ['ЖК «Речной»', 'North Quay Business Centre', 'Школа на 825 мест'] as const;
const PARKING = 'Подземный паркинг';
const DRAWINGS = 'АР — архитектурные решения';
const FACADE = 'Фасад 1–12';

const rows = (page: Page) => page.locator('.store').getByRole('listitem');
const row = (page: Page, name: string) => page.locator('.store').getByRole('listitem', { name, exact: true });
const press = (page: Page, name: string, button: string) =>
  row(page, name).getByRole('button', { name: button }).click();
const toggleArchive = (page: Page) => page.getByRole('button', { name: 'Show the archive' }).click();

const expectRows = (page: Page, names: string[]) =>
  expect
    .poll(() => rows(page).evaluateAll((items) => items.map((item) => item.getAttribute('aria-label'))))
    .toEqual(names);

async function enter(page: Page, ...names: string[]): Promise<void> {
  for (const name of names) await press(page, name, 'Open');
}

/** Makes these users, and no others, the contractors of one section. Answers the section. */
async function putOnSection(space: Space, names: string[]) {
  const admin = await connect(space.url, 'admin');
  const [project] = await admin.read('/project?name=Секция А');
  const [role] = await admin.read('/role?name=Подрядчики');
  const userIds = await Promise.all(names.map(async (name) => (await connect(space.url, name)).userId));
  await admin.send('POST', '/nrs/permission', { projectId: project!.id, roleId: role!.id, userIds });
  return project!;
}

test('the archive is shown and hidden; what is restored comes back with all that lay below it', async () => {
  const { page, errors } = await openApp({ as: 'admin', at: AT });
  await expectRows(page, [QUAY, RIVERSIDE]);
  const expectMarked = (name: string) =>
    row(page, name).getByRole('button', { name: 'Favourite', pressed: true }).waitFor();
  await expectMarked(RIVERSIDE);
  await press(page, QUAY, 'Favourite');
  await expectMarked(QUAY);
  const summary = (await row(page, RIVERSIDE).locator('small').textContent())!;
  expect(summary).toMatch(/issues: [1-9]/);

  await toggleArchive(page);
  await expectRows(page, [QUAY, RIVERSIDE, SCHOOL]);
  await toggleArchive(page);
  await expectRows(page, [QUAY, RIVERSIDE]);
  await press(page, RIVERSIDE, 'Archive');
  await expectRows(page, [QUAY]);

  // The mode outlasts a restart, and the archive is asked anew.
  await toggleArchive(page);
  await row(page, RIVERSIDE).getByText('archived · Анна Соколова').waitFor();
  await page.reload();
  await enter(page, RIVERSIDE, 'Корпус 1');
  await row(page, 'Секция А').getByText('archived').waitFor();
  await page.locator('.store').getByRole('button', { name: 'Projects' }).click();
  await press(page, RIVERSIDE, 'Restore');
  await row(page, RIVERSIDE).getByText(summary).waitFor();
  await expectMarked(RIVERSIDE);
  await expectMarked(QUAY);

  await toggleArchive(page);
  await enter(page, RIVERSIDE, 'Корпус 1', 'Секция А');
  await expectRows(page, [DRAWINGS, 'КЖ — конструкции железобетонные']);
  expect(errors).toEqual([]);
});

test('a plan that somebody else has moved survives the removal of its former folder', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: AT });
  await enter(page, RIVERSIDE, 'Корпус 1', 'Секция А');
  const admin = await connect(space.url, 'admin');
  const [folder] = await admin.read(`/folder?name=${DRAWINGS}`);
  const [plan] = await admin.read(`/plan?name=${FACADE}`);
  const patch = [{ op: 'replace', path: '/ancestry', value: folder!.ancestry }];
  await admin.send('PATCH', '/nrs/plan', { ids: [plan!.id], patch });
  await admin.send('DELETE', '/nrs/folder', [folder!.id]);
  await expectRows(page, ['КЖ — конструкции железобетонные', FACADE]);
});

test('a plan that is moved out of sight leaves; moved back, it comes although the connection fails at first', async () => {
  const space = new Space();
  const admin = await connect(space.url, 'admin');
  const section = await putOnSection(space, ['guest']);
  const [plan] = await admin.read(`/plan?name=${FACADE}`);
  const move = (value: unknown) =>
    admin.send('PATCH', '/nrs/plan', { ids: [plan!.id], patch: [{ op: 'replace', path: '/ancestry', value }] });
  const { page } = await openApp({ as: 'guest', at: AT, space });
  await enter(page, 'Секция А', DRAWINGS);
  await row(page, FACADE).waitFor();

  // The guest knows the house as the way to his section, and may read nothing else in it.
  await move(section.ancestry);
  await row(page, FACADE).waitFor({ state: 'hidden' });
  await page.getByRole('navigation', { name: 'Path' }).getByText('Корпус 1').click();
  await expectRows(page, ['Секция А']);

  await enter(page, 'Секция А', DRAWINGS);
  const asked = async () => (await space.requests('GET /nrs/plan')).length;
  const before = await asked();
  await space.setFaults({ match: 'GET /nrs/plan*', drop: true });
  await move(plan!.ancestry);
  // More often than one request is repeated, by the app and by the browser.
  await expect.poll(asked).toBeGreaterThan(before + 20);
  await space.clearFaults();
  await row(page, FACADE).waitFor();
});

test('a favourite that the server does not take is not marked, and the user is told', async () => {
  const { page, space } = await openApp({ as: 'admin', at: AT });
  await space.setFaults({ match: 'POST /rs/favorite/*/*', drop: true });
  await press(page, QUAY, 'Favourite');
  await page.getByRole('alert').getByText('connection').waitFor();
  await row(page, QUAY).getByRole('button', { name: 'Favourite', pressed: false }).waitFor();
});

test('the tree follows the rights: a branch comes with the way to it, and goes again', async () => {
  const { page, space } = await openApp({ as: 'guest', at: AT });
  await expectRows(page, [PARKING]);
  await putOnSection(space, ['guest']);
  await enter(page, 'Секция А');
  await page.getByRole('navigation', { name: 'Path' }).getByText(RIVERSIDE).waitFor();
  await row(page, DRAWINGS).waitFor();
  await putOnSection(space, []);
  // The app leaves a project that is lost.
  await page.locator('.store').waitFor({ state: 'hidden' });
  await page.evaluate((address) => (location.hash = address), AT);
  await expectRows(page, [PARKING]);
});

test('the next user finds nothing of the former: not his tree, his archive or his mode', async () => {
  const { page } = await openApp({ as: 'admin', at: AT });
  await toggleArchive(page);
  await expectRows(page, [QUAY, RIVERSIDE, SCHOOL]);
  await page.getByRole('button', { name: 'Log out' }).click();

  await page.locator('.store').waitFor({ state: 'hidden' });
  await page.evaluate(() => (location.hash = '#/login'));
  const { email, password } = accounts.find((account) => account.email.startsWith('guest@'))!;
  const form = page.locator('.page-login');
  await form.getByLabel('Email').fill(email);
  await form.getByLabel('Password', { exact: true }).fill(password);
  await form.getByRole('button', { name: 'Log me in' }).click();
  await form.waitFor({ state: 'hidden' });
  await page.evaluate((address) => (location.hash = address), AT);
  await expectRows(page, [PARKING]);
  await page.getByRole('button', { name: 'Показывать архив', pressed: false }).click();
  await page.getByRole('button', { name: 'Показывать архив', pressed: true }).waitFor();
  await expectRows(page, [PARKING]);
});

test('a load that breaks off leads to a page that tries again', async () => {
  const space = new Space();
  await space.setFaults({ match: 'GET /rs/manifest/*/chunk/*', status: 500, body: '' });
  const { page } = await openApp({ as: 'admin', at: AT, space });
  await page.getByRole('button', { name: 'Check connection' }).waitFor();
  await space.clearFaults();
  await page.getByRole('button', { name: 'Check connection' }).click();
  await page.locator('.page-project-no-data').waitFor({ state: 'hidden' });
  await page.evaluate((address) => (location.hash = address), AT);
  await expectRows(page, [QUAY, RIVERSIDE]);
});
