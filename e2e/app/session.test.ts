import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects } from '../../local/server/sample/places.ts';
import { openApp, Space } from '../steps/journey.ts';
import { accountOf, expectDashboardOf, goTo, hashOf, logIn, SCREENS, storedUser } from '../steps/loginPage.ts';
import { waitUntilQuiet, watchRequests } from '../steps/network.ts';
import { tap } from '../steps/olderPages.ts';
import { pageAddresses } from '../steps/pageAddresses.ts';
import { awaitSheet } from '../steps/planEditor.ts';
import { addressOf, answer } from '../steps/projectPages.ts';

const TEXTS = {
  en: { ended: 'Your session token has been expired. Please, log In again', gone: 'Check server connection' },
  ru: { ended: 'Срок действия вашей сессии истёк. Пожалуйста, войдите снова', gone: 'Проверьте соединение с сервером' },
};

const notices = (page: Page) => page.locator('.notistack-Snackbar, .kv-plain-notice');

/** The dashboard, once all that the start asks of the server has been answered. */
async function openDashboard({ user, name, ...screen }: (typeof SCREENS)[number]) {
  const app = await openApp({ as: user, ...screen });
  await expectDashboardOf(app.page, name);
  await waitUntilQuiet(app.page);
  return app;
}

/** Opens the comments of a task, and returns the field for a new one. */
async function openComments(page: Page): Promise<Locator> {
  await goTo(page, `#/edit-task/task-id=${idOf('task 0')}`);
  await page.getByRole('tab', { name: 'Comments' }).click();
  return page.getByRole('textbox', { name: 'Write a comment' });
}

const openRiverside = (page: Page) =>
  tap(page.locator('.project-row', { hasText: 'Речной' }).locator('.project-title'));

test.each(SCREENS)('a token that has run out is renewed once, and the work goes on: $locale', async (screen) => {
  const { page, space } = await openDashboard(screen);
  await space.expireTokens();
  await openRiverside(page);
  await page.getByText('Корпус 1').waitFor();
  await expect.poll(() => notices(page).allTextContents()).toEqual([]);

  await page.reload();
  await page.getByText('Корпус 1').waitFor();
  await expect.poll(() => space.requests('POST /nrs/login/refresh')).toHaveLength(1);
});

test('the windows of a browser share a renewed token and the logout, and none loses what is being written', async () => {
  const { page, space } = await openDashboard(SCREENS[1]);
  const other = await page.context().newPage();
  watchRequests(other);
  await other.goto(page.url());
  await expectDashboardOf(other, SCREENS[1].name);
  await waitUntilQuiet(other);
  const former = await storedUser(page);

  await space.expireTokens();
  await openRiverside(other);
  await expect.poll(() => storedUser(page)).not.toBe(former);
  await page.bringToFront();
  await openRiverside(page);
  await page.getByText('Корпус 1').waitFor();
  await expect.poll(() => space.requests('POST /nrs/login/refresh')).toHaveLength(1);

  const comment = await openComments(other);
  await comment.fill('Half a sentence');
  await goTo(page, '#/app-settings');
  await Promise.all([answer(page), tap(page.locator('.kv-container:not(.kv-slide) .do-logout'))]);
  await other.getByRole('button', { name: 'Log me in' }).waitFor();
  await logIn(other, SCREENS[1].user);
  await expect.poll(() => storedUser(other)).toContain(SCREENS[1].name);
  await openComments(other);
  await expect.poll(() => comment.inputValue()).toBe('Half a sentence');
});

test('single sign-on takes the place of the page, and brings back what was being written there', async () => {
  const stored = { scc: { def: { features: { keyCloak: true } } } };
  const { page, space } = await openApp({ as: 'clarke', stored });
  await expectDashboardOf(page, 'James Clarke');
  await (await openComments(page)).fill('Half a sentence');
  const account = page.getByRole('button', { name: accountOf('clarke').email });
  const endSession = async () => {
    const body = { status: 401, message: JSON.stringify({ code: 202 }) };
    await space.setFaults({ match: '/nrs/*', status: 401, body });
    await goTo(page, addressOf('project-works', projects.house1));
    await account.waitFor();
    await space.clearFaults();
  };

  await endSession();
  await page.getByRole('button', { name: 'Refuse' }).click();
  await page.getByRole('button', { name: 'Try again' }).click();
  await account.click();
  await expectDashboardOf(page, 'James Clarke');
  const comment = await openComments(page);
  await expect.poll(() => comment.inputValue()).toBe('Half a sentence');

  // Soon after the sign-on, which had begun this page.
  await endSession();
  await account.click();
  await expectDashboardOf(page, 'James Clarke');
});

test('the tabs of a browser that find the session ended return to their own pages after single sign-on', async () => {
  const stored = { scc: { def: { features: { keyCloak: true } } } };
  const { page, space } = await openApp({ as: 'clarke', stored });
  await expectDashboardOf(page, 'James Clarke');
  const other = await page.context().newPage();
  const tabs = [
    { tab: page, address: addressOf('project-works', projects.house1) },
    { tab: other, address: addressOf('project-remarks', projects.sectionB) },
  ];
  const body = { status: 401, message: JSON.stringify({ code: 202 }) };
  await space.setFaults({ match: '/nrs/*', status: 401, body });
  await page.goto('about:blank');
  await Promise.all(tabs.map(({ tab, address }) => tab.goto(`${space.url}/${address}`)));
  const accountIn = (tab: Page) => tab.getByRole('button', { name: accountOf('clarke').email });
  for (const { tab } of tabs) await accountIn(tab).waitFor();
  await space.clearFaults();

  for (const { tab, address } of tabs) {
    await accountIn(tab).click();
    await expect.poll(() => hashOf(tab)).toBe(address);
  }
});

/** The next start of the app then finds the session ended before it opens a page. */
async function endSessionOnServer(page: Page, space: Space): Promise<void> {
  const { accessToken } = JSON.parse((await storedUser(page))!).val;
  await fetch(`${space.url}/nrs/user/logout`, { method: 'POST', headers: { 'x-auth-token': accessToken } });
}

test.each([true, false])(
  'a link that finds the session ended opens after the login; during the start: %s',
  async (isEarly) => {
    const { page, space } = await openDashboard(SCREENS[1]);
    if (isEarly) await endSessionOnServer(page, space);
    else {
      const body = { status: 401, message: JSON.stringify({ code: 202 }) };
      await space.setFaults({ match: '/nrs/*', status: 401, body });
    }
    const wanted = addressOf('project-works', projects.house1);
    await page.goto('about:blank');
    await page.goto(`${space.url}/${wanted}`);
    await page.locator('.kv-container:not(.kv-slide) #email').waitFor();
    await space.clearFaults();
    await logIn(page, SCREENS[1].user);
    await page.getByText('Секция А').waitFor();
    expect(await hashOf(page)).toBe(wanted);
  },
);

test('the page of a user whose session has ended does not open for the next one', async () => {
  const { page, space } = await openDashboard(SCREENS[1]);
  await goTo(page, addressOf('project-works', projects.house1));
  await endSessionOnServer(page, space);
  await page.reload();
  await page.locator('.kv-container:not(.kv-slide) #email').waitFor();
  await logIn(page, SCREENS[0].user);
  await expectDashboardOf(page, SCREENS[0].name);
});

test.each(SCREENS)('a session that the server has ended ends here, with one notice: $locale', async (screen) => {
  const { page, space } = await openDashboard(screen);
  const body = { status: 401, message: JSON.stringify({ code: 202 }) };
  await space.setFaults({ match: '/nrs/*', status: 401, body });
  await openRiverside(page);
  await page.locator('.kv-container:not(.kv-slide) #email').waitFor();
  await notices(page).filter({ hasText: TEXTS[screen.locale].ended }).waitFor();
  await expect.poll(() => notices(page).allTextContents()).toEqual([TEXTS[screen.locale].ended]);
  await expect.poll(() => storedUser(page)).toBeNull();

  await space.clearFaults();
  // The user tries to return to the page that he was on.
  for (const address of ['#/login', /project-works/]) {
    await page.goBack();
    await expect.poll(() => hashOf(page)).toMatch(address);
  }
  await logIn(page, screen.user);
  await expectDashboardOf(page, screen.name);
});

test.each(SCREENS)('a page that cannot reach the server says so: $locale', async (screen) => {
  const { page } = await openDashboard(screen);
  // Not even the code that draws the notices can be loaded from now on.
  await page.route('**', (route) => route.abort());
  await openRiverside(page);
  await notices(page).filter({ hasText: TEXTS[screen.locale].gone }).first().waitFor();
  await expect.poll(() => notices(page).count()).toBe(1);
});

test.each([
  ['at the start', true],
  ['after the login', false],
])('a link outlasts a load of the projects that fails %s', async (_, isLoggedIn) => {
  const space = new Space();
  const at = addressOf('project-works', projects.house1);
  await space.setFaults({ match: 'GET /rs/manifest/*/chunk/*', status: 500, body: '' });
  const { page } = await openApp({ space, at, as: isLoggedIn ? 'clarke' : undefined });
  if (!isLoggedIn) await logIn(page, 'clarke');
  const retry = page.locator('.kv-container:not(.kv-slide) .page-project-no-data:not(.processing) .reload-data-btn');
  await tap(retry);
  await retry.waitFor();
  await space.clearFaults();
  await tap(retry);
  await page.getByText('Секция А').waitFor();
  await expect.poll(() => hashOf(page)).toBe(at);
});

test('a plan opens after a load of the projects that has failed', async () => {
  const space = new Space();
  await space.setFaults({ match: 'GET /rs/manifest/*/chunk/*', status: 500, body: '' });
  const { page } = await openApp({ space, as: 'orlova' });
  await page.locator('.reload-data-btn').waitFor();
  await space.clearFaults();
  await goTo(page, pageAddresses.editor);
  await awaitSheet(page);
});

test('when the server is gone the app notices, and when it is back it goes on by itself', async () => {
  const { page, space } = await openDashboard(SCREENS[1]);
  await space.setFaults({ match: '*', drop: true });
  await openRiverside(page);
  await notices(page).filter({ hasText: TEXTS.en.gone }).first().waitFor();
  // No real screen shows the state of the connection yet.
  await goTo(page, '#/gallery');
  await page.getByText('Offline').waitFor();
  await goTo(page, addressOf('project-works', projects.riverside));
  await page.locator('.kv-container:not(.kv-slide) .page-project-works').waitFor();

  await space.clearFaults();
  await page.locator('.work-name').getByText('Корпус 1').waitFor();
  await goTo(page, '#/gallery');
  await page.getByText('Online').waitFor();
});

test('what the server answers a user who has left changes nothing for the next one', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: '#/user' });
  const answers: (() => Promise<void>)[] = [];
  await page.route(/\/nrs\/(plan|profile\/avatar|2fa\/validation)$/, async (route) => {
    const isCode = route.request().url().endsWith('validation');
    const answer = isCode ? { status: 200 } : { response: await route.fetch() };
    // The logout has cancelled some.
    answers.push(() => route.fulfill(answer).catch(() => {}));
  });
  const picture = { name: 'me.png', mimeType: 'image/png', buffer: await page.screenshot() };
  const name = page.locator('.page-user [data-field=name]');
  await expect.poll(() => name.inputValue()).toBe('Марина Орлова');
  await page.getByRole('radio', { name: 'Google Authenticator' }).click();
  await page.getByLabel('Authentication Code (6 digits)').fill('123456');
  await page.getByRole('button', { name: 'Finish' }).click();
  await page.locator('.upload-new-avatar input').setInputFiles(picture);
  await expect.poll(() => answers.length).toBe(2);
  await goTo(page, addressOf('project-psd', projects.house2));
  await page.locator('.add-new-plan input').setInputFiles(picture);
  await expect.poll(() => answers.length).toBe(3);

  await goTo(page, '#/app-settings');
  await Promise.all([answer(page), tap(page.locator('.kv-container:not(.kv-slide) .do-logout'))]);
  await page.locator('.kv-container:not(.kv-slide) #email').waitFor();
  await logIn(page, 'petrov');
  await expectDashboardOf(page, 'Игорь Петров');
  await goTo(page, '#/user');
  await expect.poll(() => name.inputValue()).toBe('Игорь Петров');
  const record = await storedUser(page);
  await Promise.all(answers.map((arrive) => arrive()));
  await waitUntilQuiet(page);
  await expect.poll(() => storedUser(page)).toBe(record);
  await expect.poll(() => name.inputValue()).toBe('Игорь Петров');
  await expect.poll(() => notices(page).allTextContents()).toEqual([]);
  await expect.poll(() => space.requests('PATCH /nrs/user')).toEqual([]);
});
