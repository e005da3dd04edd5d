import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { projects } from '../../local/server/sample/places.ts';
import { findSerious } from '../steps/findSerious.ts';
import { awaitSync } from '../steps/flightMode.ts';
import { openApp, Space } from '../steps/journey.ts';
import { expectDashboardOf, goTo, logIn } from '../steps/loginPage.ts';
import { holdBack } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { addressOf, answer, notice } from '../steps/projectPages.ts';

const AT = '#/app-settings';

const control = (page: Page, name: string) => page.locator('.n-content').getByLabel(name);
const isOn = (page: Page, name: string) => expect.poll(() => control(page, name).isChecked());
const stored = (page: Page, key: string) =>
  page.evaluate((name) => (JSON.parse(localStorage.getItem(`kv-${name}`) ?? '{}') as { val?: unknown }).val, key);

async function readUser(space: Space, login: string) {
  const { userId } = await connect(space.url, login);
  return (await (await connect(space.url, 'admin')).read(`/user?ids=${userId}`))[0];
}

test('the language changes at once, on the server and for the next start; a logout asks, and ends whatever the server says', async () => {
  const { page, space } = await openApp({ as: 'clarke', at: AT });
  await tap(page.getByText('English'));
  await expect.poll(() => space.requests('PATCH')).toEqual([]);
  expect(
    await page
      .getByText(/Camera|Reload data|Hebrew/)
      .filter({ visible: true })
      .count(),
  ).toBe(0);
  await tap(page.getByText('Русский'));
  await page.getByRole('heading', { name: 'Язык интерфейса' }).waitFor();
  await expect.poll(() => readUser(space, 'clarke')).toMatchObject({ lang: 'ru' });
  await page.reload();
  await isOn(page, 'Русский').toBe(true);

  // Chosen on another device: the page in use stays as it is, and the settings speak the new language.
  await goTo(page, '#/dashboard-projects');
  const russian = page.getByRole('heading', { name: 'Проекты', level: 1 });
  await russian.waitFor();
  // A change that is older than the start of the page's data side is not announced to it.
  await expect.poll(() => space.countSockets()).toBe(2);
  const device = await connect(space.url, 'clarke');
  const patch = [{ op: 'replace', path: '/lang', value: 'en' }];
  await device.send('PATCH', '/nrs/user', { ids: [device.userId], patch });
  await expect.poll(() => stored(page, 'user')).toMatchObject({ lang: 'en' });
  await russian.waitFor();
  await goTo(page, AT);
  await page.getByRole('heading', { name: 'Interface language' }).waitFor();
  await tap(page.getByText('Русский'));
  await page.getByRole('heading', { name: 'Язык интерфейса' }).waitFor();

  await space.setFaults({ match: 'POST /nrs/user/logout', status: 500 });
  const question = answer(page);
  await tap(page.getByRole('button', { name: 'Выйти' }));
  expect(await question).toBe('Выйти из учётной записи?');
  await page.locator('.page-login').waitFor();
  await expect.poll(() => stored(page, 'user')).toBeUndefined();
  await expect.poll(() => space.requests('POST /nrs/user/logout')).toHaveLength(1);
});

test('the archive shows while restore mode is on, which it never is without the server', async () => {
  const documents = addressOf('project-psd', projects.sectionA);
  const { page, space } = await openApp({ as: 'orlova', at: documents, locale: 'ru', width: 390 });
  await page.getByText('архитектурные решения').waitFor();
  await expect.poll(() => page.getByText('Старая версия').count()).toBe(0);
  await tap(page.locator('.menu-action'));
  await tap(page.getByRole('dialog').getByText('Настройки'));
  await tap(page.getByText('Режим восстановления'));
  await tap(page.getByRole('button', { name: 'Назад' }));
  await page.getByText('Старая версия').waitFor();

  await page.goto(`${space.url}/${AT}`);
  await isOn(page, 'Режим восстановления').toBe(true);
  await tap(page.getByText('Режим восстановления'));
  await space.setFaults({ match: '*', drop: true });
  await tap(page.getByText('Геолокация'));
  await notice(page, 'Проверьте соединение').waitFor();
  await isOn(page, 'Геолокация').toBe(true);
  // The app needs a moment to be sure that the server is gone.
  const toggle = control(page, 'Режим восстановления');
  const switchOn = async () => {
    if (await toggle.isChecked()) await tap(toggle);
    await tap(toggle);
    return toggle.isChecked();
  };
  await expect.poll(switchOn).toBe(false);
});

test('each setting is saved by itself and shows on the other device; a refused one comes back', async () => {
  const { page, space } = await openApp({ as: 'clarke', at: AT });
  const { page: other } = await openApp({ as: 'clarke', at: AT, space, width: 390 });
  await isOn(other, 'Email').toBe(true);
  expect(await findSerious(other, '.page-app-settings')).toEqual([]);
  await page.getByText('Email').click();
  await page.getByText('All', { exact: true }).click();
  await isOn(other, 'Email').toBe(false);
  await isOn(other, 'Important').toBe(false);
  await expect
    .poll(async () => (await readUser(space, 'clarke'))!.settings)
    .toMatchObject({
      emailNotify: false,
      notifyType: 'all',
      pushNotify: true,
    });

  await space.setFaults({ match: 'PATCH /nrs/user', refuse: 129 });
  for (const name of ['Push', 'Important', 'Русский']) await page.getByText(name, { exact: true }).click();
  await notice(page, "You don't have access").waitFor();
  await notice(page, 'Check server connection').waitFor();
  await isOn(page, 'Push').toBe(true);
  await isOn(page, 'Important').toBe(false);
  await isOn(page, 'English').toBe(true);
});

test('a switch that is flipped back before the server has heard of it ends as the user left it', async () => {
  const { page, space } = await openApp({ as: 'clarke', at: AT });
  await isOn(page, 'Email').toBe(true);
  const { release } = await holdBack(page, /\/nrs\/user$/);
  for (const name of ['Email', 'Push', 'Email']) await control(page, name).press('Space');
  release();
  await expect.poll(() => space.requests('PATCH')).toMatchObject([200, 200, 200].map((status) => ({ status })));
  await expect
    .poll(async () => (await readUser(space, 'clarke'))!.settings)
    .toMatchObject({ emailNotify: true, pushNotify: false });
  await isOn(page, 'Email').toBe(true);
});

test('a new token in the answer is the one in use', async () => {
  const { page, space } = await openApp({ as: 'clarke', at: AT });
  const { token } = await connect(space.url, 'clarke');
  await space.setFaults({ match: 'PATCH /nrs/user', status: 200, body: token });
  await page.getByText('Geolocation').click();
  await expect.poll(() => stored(page, 'user')).toMatchObject({ accessToken: token });
});

test.each([
  ['emailNotify', [{ op: 'replace', path: '/settings/emailNotify', value: false }]],
  ['tfaType', []],
])('the link that disables %s leaves the address', async (setting, patch) => {
  const { page, space } = await openApp({ as: 'clarke', at: `${AT}/disable=${setting}` });
  await page.waitForURL(/app-settings\/?$/);
  await isOn(page, 'Email').toBe(!patch.length);
  await expect
    .poll(async () => (await space.requests('PATCH')).flatMap(({ body }) => (body as { patch: unknown[] }).patch))
    .toEqual(patch);
});

test('a phone keeps the size of photos, and has data to reload and to send', async () => {
  const { page, space } = await openApp({ as: 'clarke', at: AT, phone: true });
  await isOn(page, 'Optimal for precept').toBe(true);
  await awaitSync(page);
  await rest(page);
  await tap(page.getByText('Original'));
  await expect.poll(() => stored(page, 'qcval')).toBe(0);
  await tap(page.getByRole('button', { name: 'Send data to technical support' }));
  await tap(page.getByRole('button', { name: 'Yes' }));
  await notice(page, 'There is no data to send').waitFor();
  await space.clearFaults();
  await tap(page.getByRole('button', { name: 'Reload data' }));
  await tap(page.getByRole('button', { name: 'Yes' }));
  await expect.poll(() => space.requests('GET /rs/')).not.toEqual([]);
  await rest(page);
  await tap(page.getByRole('button', { name: 'Log out' }));
  await page.getByText('Offline data will be removed').waitFor();
});

test('a phone whose app is too old asks for an update, and leads only to the settings', async () => {
  const space = new Space();
  await space.setFaults({
    match: 'GET /nrs/ping/user',
    status: 200,
    body: { oldestApp: '99.0.0', newestApp: '99.0.1' },
  });
  const { page } = await openApp({
    space,
    as: 'clarke',
    phone: true,
    stored: { 'subnet-domain': 'none.example' },
    at: addressOf('project-works', projects.house1),
  });
  await page.getByRole('heading', { name: 'Settings', exact: true }).waitFor();
  const alert = page.getByText('This version of Tarnell is out of date');
  await alert.waitFor();
  await tap(page.getByRole('button', { name: 'OK', exact: true }));
  await page.getByText('New version of Tarnell is released').filter({ visible: true }).waitFor();
  await tap(page.getByRole('button', { name: 'Back' }));
  await alert.waitFor();

  // The next user's server works with this app.
  await space.clearFaults();
  await tap(page.getByRole('button', { name: 'OK', exact: true }));
  await tap(page.getByRole('button', { name: 'Log out' }));
  await tap(page.locator('dialog button').first());
  await logIn(page, 'petrov');
  await expectDashboardOf(page, 'Игорь Петров');
});

test('users are imported one list at a time', async () => {
  const { page, space } = await openApp({ as: 'admin', at: AT, locale: 'ru' });
  const list = (name: string) => ({ name, mimeType: 'text/csv', buffer: Buffer.from(`${name}@site.example;Новичок`) });
  await page.locator('.import-users-block input').setInputFiles([list('first'), list('second')]);
  await notice(page, 'Дождитесь окончания загрузки').waitFor();
  await notice(page, 'Пользователи добавлены').waitFor();
  const admin = await connect(space.url, 'admin');
  await expect.poll(() => admin.read('/user?name=Новичок')).toMatchObject([{ email: 'first@site.example' }]);
});
