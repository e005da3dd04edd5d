import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import { gunzipSync } from 'node:zlib';
import type { Page } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { projects } from '../../local/server/sample/places.ts';
import { openApp } from '../steps/journey.ts';
import { accountOf, expectDashboardOf, goTo, hashOf, logIn, storedUser } from '../steps/loginPage.ts';
import { holdBack, waitUntilQuiet } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { addressOf, answer } from '../steps/projectPages.ts';

const { email: ADMIN } = accountOf('admin');
const WORKS = addressOf('project-works', projects.house1);
const SHOWN = '.kv-container:not(.kv-slide)';

interface Action {
  event_type: string;
  event_properties?: { by_participant?: boolean };
}

/** The two services that receive usage data. The tracker's is a real server: closing pages send to it, too. */
async function startServices(page: Page) {
  const heard = { records: [] as Record<string, string>[], actions: [] as Action[], raw: '' };
  let isDead = false;
  let refused = 0;
  const tracker = createServer(async (request, response) => {
    const body = await text(request);
    if (isDead) return void (refused++, request.socket.destroy());
    heard.raw += JSON.stringify(request.headers) + body;
    heard.records.push(...JSON.parse(body).records);
    response.end();
  });
  await new Promise<void>((resolve) => tracker.listen(0, '127.0.0.1', resolve));
  onTestFinished(() => tracker.close().closeAllConnections());

  await page.context().route(/^https:/, async (route) => {
    if (isDead) return route.abort();
    const request = route.request();
    const sent = request.postDataBuffer() ?? Buffer.from('{}');
    const body = String(request.headers()['content-encoding'] === 'gzip' ? gunzipSync(sent) : sent);
    heard.raw += request.url() + JSON.stringify(request.headers()) + body;
    heard.actions.push(...(JSON.parse(body).events ?? [{ event_type: request.url() }]));
    await route.fulfill({ json: { code: 200 }, headers: { 'Access-Control-Allow-Origin': '*' } });
  });

  const url = `http://127.0.0.1:${(tracker.address() as AddressInfo).port}/records`;
  return {
    heard,
    config: { amplitudeApiKey: 'a'.repeat(32), trackman: { enable: true, transport: 'http', key: 'key', url } },
    records: () =>
      heard.records.map(({ category, action, label, pageId }) =>
        [category, action, label, pageId].filter(Boolean).join(' '),
      ),
    actions: () => heard.actions.map(({ event_type }) => event_type),
    die: () => void (isDead = true),
    refused: () => refused,
  };
}

async function restartWith(page: Page, config: object): Promise<void> {
  await page.evaluate((def) => localStorage.setItem('kv-scc', JSON.stringify({ val: { def } })), config);
  await page.reload();
}

async function logOut(page: Page): Promise<void> {
  await goTo(page, '#/app-settings');
  await Promise.all([answer(page), tap(page.locator(`${SHOWN} .do-logout`))]);
  await page.locator(`${SHOWN} #email`).waitFor();
}

async function createProject(page: Page, name: string): Promise<void> {
  await tap(page.locator(`${SHOWN} .add-new-project`));
  await page.locator('.new-name-edit-field').fill(name);
  await tap(page.locator('.apply-me'));
  await page.locator(SHOWN).getByText(name, { exact: true }).waitFor();
}

const tokenOf = async (page: Page): Promise<string> => JSON.parse((await storedUser(page))!).val.accessToken;

test('with their keys the services hear of logins, routes and work, never of a token, and may die unnoticed', async () => {
  const { page, space } = await openApp();
  const { heard, config, records, actions, die, refused } = await startServices(page);
  const expectRecords = (...lines: string[]) => expect.poll(records).toEqual(expect.arrayContaining(lines));
  const asked: string[] = [];
  page.on('request', (request) => asked.push(request.url()));

  // Without keys nothing is sent, asked or downloaded.
  await logIn(page, 'clarke');
  await expectDashboardOf(page, 'James Clarke');
  await logOut(page);
  expect(asked.filter((url) => /^https:|AnalyticsSdk|eventType=LOGIN/.test(url))).toEqual([]);

  // The code of analytics arrives after the first login.
  const code = await holdBack(page, '**/usage-*.js');
  await restartWith(page, config);
  await logIn(page, 'admin');
  await expect.poll(() => storedUser(page)).toContain(ADMIN);
  await expect.poll(() => page.url()).toContain('dashboard-projects');
  expect([code.count, records()]).toEqual([1, []]);
  code.release();
  await expectDashboardOf(page, 'Анна Соколова');
  const tokens = [await tokenOf(page)];
  await expectRecords('system started version:2.6.16', 'login', 'route changed /login', `system login ${ADMIN}`);
  await expect.poll(actions).toEqual(['$identify', 'LaunchFirstTime', 'SessionStart']);

  await createProject(page, 'Школа');
  await goTo(page, WORKS);
  await page.getByText('Секция А').waitFor();
  await createProject(page, 'Кровля');
  const plan = { name: 'План.png', mimeType: 'image/png', buffer: Buffer.from('a drawing') };
  await page.locator(`${SHOWN} .upload-plan input`).setInputFiles(plan);
  await expectRecords(`route changed ${WORKS.slice(1)}`, 'project-works', 'project project-add', 'project work-add');
  await expectRecords('psd upload-start', 'psd upload-done', 'project psd-add');
  expect(heard.records.some(({ category }) => category === 'time')).toBe(true);
  expect(heard.records.at(-1)).toMatchObject({ dimension1: ADMIN, dimension3: 'local', language: 'en-US' });

  await logOut(page);
  await expectRecords(`system logout ${ADMIN}`);
  await expect.poll(() => heard.records.at(-1)?.dimension1).toBe('anonymous');

  // A reset link and a landing link reach the running app, where no start has taken their tokens out of the address.
  await page.getByRole('button', { name: 'Remind me' }).click();
  await page.locator('#email').fill(ADMIN);
  await page.locator('#email').press('Enter');
  await expect.poll(() => space.mails()).toHaveLength(1);
  const reset = new URL((await space.mails())[0]!.link).hash;
  tokens.push(reset.split('/').at(-1)!, 'from-a-link');
  await goTo(page, '#/successLogin?accessToken=from-a-link');
  await expect.poll(() => hashOf(page)).toBe('#/login');
  await goTo(page, reset);
  await expectRecords('route changed /start');

  // The second login, by single sign-on.
  await goTo(page, '#/login');
  await restartWith(page, { ...config, features: { keyCloak: true } });
  await page.getByRole('button', { name: ADMIN }).click();
  await expectDashboardOf(page, 'Анна Соколова');
  tokens.push(await tokenOf(page));
  await expect.poll(() => records().filter((line) => line.startsWith('system login'))).toHaveLength(2);
  // The identity comes with the login, and again whenever the user has been read, which a slow start does twice.
  await expect.poll(() => actions().slice(3)).toContain('$identify');
  await expect
    .poll(() =>
      actions()
        .slice(3)
        .filter((type) => type !== '$identify'),
    )
    .toEqual(['SessionStart']);
  // The e-mail is read from the server after such a login, and goes with the records from then on.
  await goTo(page, '#/app-settings');
  await expect
    .poll(() => heard.records.findLast(({ pageId }) => pageId))
    .toMatchObject({ pageId: 'app-settings', dimension1: ADMIN });
  expect(tokens.filter((token) => heard.raw.includes(token))).toEqual([]);

  die();
  await goTo(page, '#/dashboard-projects');
  await restartWith(page, config);
  await expectDashboardOf(page, 'Анна Соколова');
  await expect.poll(refused).toBeGreaterThan(0);
  await createProject(page, 'Стадион');
  await waitUntilQuiet(page);
  await expect.poll(() => page.getByRole('alert').allTextContents()).toEqual([]);
});

test('the web counter, which reads the address, is created only after the token of a reset link has left it', async () => {
  const { page, space } = await openApp({
    as: 'admin',
    stored: { scc: { def: { metrics: { enable: true, yaId: 1 } } } },
  });
  await expectDashboardOf(page, 'Анна Соколова');
  await page.addInitScript('webCounterLibrary = { onReady: (start) => start(), create: () => location.href }');
  await page.goto('about:blank');
  await page.goto(`${space.url}/#/start/reset/secret`);
  await expect.poll(() => page.evaluate('globalThis.webCounter')).toContain(space.url);
  await expect.poll(() => page.evaluate('webCounter')).not.toContain('secret');
});

test('product analytics hears what a foreman does with inspection requests, and whether they are his', async () => {
  const { page } = await openApp({ as: 'petrov', plain: { isOpenOnboardingSchedule: 'false' } });
  const { heard, config } = await startServices(page);
  await restartWith(page, config);
  await expectDashboardOf(page, 'Игорь Петров');
  await goTo(page, '#/schedule');
  for (const title of ['Закладные детали лифтовой шахты', 'Emergency lighting, car park']) {
    await page.getByText(title, { exact: true }).waitFor();
    await rest(page);
    await page.getByText(title, { exact: true }).click();
    await page.getByRole('dialog').getByRole('textbox', { name: 'Что проверить' }).waitFor();
    await rest(page);
    await page.keyboard.press('Escape');
    await page.getByRole('dialog').waitFor({ state: 'detached' });
  }
  await rest(page);
  await page.keyboard.press('c');
  await page.locator('[data-ui-test=applyCreateButton]').waitFor();
  const told = () =>
    heard.actions
      .filter(({ event_type }) => event_type.includes('Request'))
      .map(({ event_type, event_properties }) => [event_type, event_properties?.by_participant]);
  await expect.poll(told).toEqual([
    ['RequestSectionOpened', undefined],
    ['RequestOpened', true],
    ['RequestOpened', false],
    ['CreateRequestPressed', undefined],
  ]);
});
