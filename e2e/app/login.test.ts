import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { projects } from '../../local/server/sample/places.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp, Space } from '../steps/journey.ts';
import { accountOf, expectDashboardOf, goTo, hashOf, logIn, SCREENS, storedUser } from '../steps/loginPage.ts';
import { holdBack } from '../steps/network.ts';
import { rest } from '../steps/olderPages.ts';
import { addressOf } from '../steps/projectPages.ts';

const TEXTS = {
  en: {
    email: 'Email',
    password: 'Password',
    logIn: 'Log me in',
    wrong: 'Wrong user credentials. Attempts left: 4',
    wrongEmail: 'Invalid email',
    remind: 'Remind me',
    send: 'Send',
    isSent: 'Please check your email',
    set: 'Install',
    gone: 'Check server connection',
    refused: 'An error has occurred on the server',
    again: 'Try again',
    address: 'URL-address',
    wrongAddress: 'Invalid url',
    goOn: 'Continue',
    notFound: 'Organization URL not found',
  },
  ru: {
    email: 'Эл. почта',
    password: 'Пароль',
    logIn: 'Войти',
    wrong: 'Осталось попыток: 4',
    wrongEmail: 'Неверный адрес эл. почты',
    remind: 'Напомнить пароль',
    send: 'Отправить',
    isSent: 'Дальнейшие инструкции отправлены',
    set: 'Установить',
    gone: 'Проверьте соединение с сервером',
    refused: 'На сервере произошла ошибка',
    again: 'Попробовать снова',
    address: 'URL-адрес',
    wrongAddress: 'Неверный адрес',
    goOn: 'Продолжить',
    notFound: 'URL организации не найден',
  },
};

/** A page that only users may see, with what they had chosen on it. */
const WANTED = addressOf('project-works', projects.house1);
const SINGLE_SIGN_ON = { scc: { def: { features: { keyCloak: true } } } };

async function expectWantedPage(page: Page): Promise<void> {
  await page.getByText('Секция А').waitFor();
  await expect.poll(() => hashOf(page)).toBe(WANTED);
}

/** The addresses that the browser's back and forward buttons lead to. */
async function historyOf(page: Page): Promise<string> {
  const devTools = await page.context().newCDPSession(page);
  return (await devTools.send('Page.getNavigationHistory')).entries.map(({ url }) => url).join(' ');
}

async function expectLogo(page: Page): Promise<void> {
  const logo = page.getByRole('img', { name: 'СтройГрад' });
  await expect.poll(() => logo.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0);
}

test.each(SCREENS)('a link waits for the login, $locale at $width px', async ({ locale, width, user }) => {
  const texts = TEXTS[locale];
  const { page } = await openApp({ at: WANTED, locale, width });
  const email = page.getByLabel(texts.email);
  await email.fill(user);
  await page.getByText(texts.wrongEmail).waitFor();
  expect(await findSerious(page, '.page-login')).toEqual([]);
  await email.fill(accountOf(user).email);
  await page.keyboard.press('Tab');
  await page.keyboard.type('wrong');
  await page.keyboard.press('Enter');
  await page.getByText(texts.wrong).waitFor();
  await expect.poll(() => page.getByLabel(texts.password).inputValue()).toBe('wrong');
  await expect.poll(() => page.evaluate(() => document.documentElement.scrollWidth)).toBe(width);

  await page.getByLabel(texts.password).fill(accountOf(user).password);
  await page.getByRole('button', { name: texts.logIn }).click();
  await expectWantedPage(page);
});

test('an app that is closed in the middle of a login starts in the language of the user', async () => {
  const { page } = await openApp();
  await page.evaluate(() => {
    const { prototype } = Storage;
    const write = prototype.setItem.bind(localStorage);
    prototype.setItem = (key, value) => {
      write(key, value);
      if (key !== 'kv-user') return;
      prototype.setItem = () => {};
      location.reload();
    };
  });
  await logIn(page, 'orlova');
  await page.getByRole('heading', { name: 'Проекты', level: 1 }).waitFor();
});

test.each(SCREENS)('a forgotten password is set by a mailed link, $locale', async ({ locale, width, user, name }) => {
  const texts = TEXTS[locale];
  const { page, space } = await openApp({ locale, width });
  const { email } = accountOf(user);
  await page.getByRole('button', { name: texts.remind }).press('Enter');
  await page.getByRole('button', { name: texts.send }).waitFor();
  await expect.poll(() => page.evaluate(() => document.activeElement?.id)).toBe('email');
  await page.keyboard.type(email);
  await page.keyboard.press('Enter');
  await page.getByText(texts.isSent).waitFor();
  const [mail] = await space.mails();
  expect(mail?.to).toBe(email);

  // Somebody else is logged in where the link is opened. He is asked, and refuses first: the browser does so by itself.
  const { page: other } = await openApp({ space, as: 'admin', at: new URL(mail!.link).hash, locale, width });
  await expectDashboardOf(other, 'Анна Соколова');
  other.on('dialog', (dialog) => void dialog.accept());
  await other.goto('about:blank');
  await other.goto(mail!.link);
  await other.getByLabel(texts.password).fill('Another-2025!');
  await other.getByRole('button', { name: texts.set }).click();
  await logIn(other, user, 'Another-2025!');
  await expectDashboardOf(other, name);
  await expect.poll(() => historyOf(other)).not.toContain(mail!.link.split('/').at(-1));
});

test.each(SCREENS)(
  'single sign-on leads back to the wanted page in the language of the user, and leaves no token in the history, $locale',
  async ({ locale, width }) => {
    const { user, name, locale: spoken } = SCREENS.find((other) => other.locale !== locale)!;
    const { page } = await openApp({ at: WANTED, stored: SINGLE_SIGN_ON, locale, width });
    await page.getByRole('button', { name: 'Refuse' }).click();
    await page.getByText(TEXTS[locale].refused).waitFor();
    await page.getByRole('button', { name: TEXTS[locale].again }).click();
    await page.getByRole('button', { name: accountOf(user).email }).click();
    await expectWantedPage(page);
    await expect.poll(() => storedUser(page)).toContain(name);
    await expect.poll(() => historyOf(page)).not.toContain('accessToken');
    await expect.poll(() => page.evaluate(() => document.documentElement.lang)).toBe(spoken);
    await expectWantedPage(page);
  },
);

test.each(['', 'orlova'])('a landing address that somebody made up logs nobody in (%s)', async (as) => {
  const space = new Space();
  const thief = await connect(space.url, 'petrov');
  const at = `#/successLogin?accessToken=${thief.token}&userId=${thief.userId}`;
  const { page } = await openApp({ space, as, at });
  if (as) await expectDashboardOf(page, 'Марина Орлова');
  else await page.getByLabel('Email').waitFor();
  await expect.poll(async () => String(await storedUser(page))).not.toContain(thief.userId);

  // The same link in a tab where the app is running already.
  await goTo(page, at);
  await expect.poll(() => hashOf(page)).toBe(as ? '#/dashboard-projects' : '#/login');
  await expect.poll(async () => String(await storedUser(page))).not.toContain(thief.userId);
  await expect.poll(() => historyOf(page)).not.toContain('accessToken');
});

test('a landing link that reaches a running phone leaves nobody on the empty page, also after a restart', async () => {
  const { page, space } = await openApp({ as: 'orlova', phone: true });
  const thief = await connect(space.url, 'petrov');
  const follow = (address: string) => page.evaluate(`handleOpenURL('tarnell:///#/${address}')`);
  await expectDashboardOf(page, 'Марина Орлова');
  await goTo(page, WANTED);
  await expectWantedPage(page);

  await follow(`successLogin/?accessToken=${thief.token}&userId=${thief.userId}`);
  await expect.poll(() => hashOf(page)).toBe('#/dashboard-projects');
  await expectDashboardOf(page, 'Марина Орлова');
  await expect.poll(() => historyOf(page)).not.toContain('accessToken');

  await goTo(page, WANTED);
  await expectWantedPage(page);
  await follow('successLogin');
  await expect.poll(() => hashOf(page)).toBe('#/dashboard-projects');
  await page.goto('about:blank');
  await page.goto(`${space.url}/?phone`);
  await expectDashboardOf(page, 'Марина Орлова');
});

test.each(SCREENS)(
  'in the installed app one enters the organisation by its address, and sees its logo, $locale',
  async ({ locale, width, user, name }) => {
    const texts = TEXTS[locale];
    const { page, space } = await openApp({ phone: true, locale });
    await page.setViewportSize({ width, height: 800 });
    await page.getByLabel(texts.address).fill(`${space.url}/nobody`);
    await page.keyboard.press('Enter');
    await page.getByText(texts.wrongAddress).waitFor();
    // An address that has failed is not kept.
    await page.reload();
    await page.getByLabel(texts.address).fill(`${space.url}/org/stroygrad`);
    await rest(page);
    await page.getByRole('button', { name: texts.goOn }).click();
    await expectLogo(page);
    await logIn(page, user);
    await expectDashboardOf(page, name);
  },
);

test.each(SCREENS)('in a browser the host names the organisation, $locale', async ({ locale, width, user, name }) => {
  const { page, space } = await openApp({ locale, width });
  const { hostname } = new URL(space.url);
  const configuration = await (await fetch(`${space.url}/config/`)).text();
  await page.route('*://nobody.localhost/**', (route) => route.abort());
  await page.route('*://stroygrad.localhost/**', (route) =>
    route.fulfill({ body: configuration.replaceAll(hostname, 'stroygrad.localhost') }),
  );
  await page.goto(`${space.url.replace(hostname, 'nobody.localhost')}/`);
  await page.getByRole('heading', { name: TEXTS[locale].notFound }).waitFor();

  await page.goto(`${space.url.replace(hostname, 'stroygrad.localhost')}/${WANTED}`);
  await expectLogo(page);
  await logIn(page, user);
  await expectWantedPage(page);
  await expect.poll(() => storedUser(page)).toContain(name);
});

test.each(SCREENS)('without a server the login says so, $locale', async ({ locale, width }) => {
  const { page, space } = await openApp({ locale, width });
  await page.getByLabel(TEXTS[locale].email).waitFor();
  await space.setFaults({ match: '*', drop: true });
  await logIn(page, 'admin');
  await page.getByText(TEXTS[locale].gone).waitFor();
});

test('an organisation with single sign-on logs in inside the phone; whoever closes that page chooses again', async () => {
  const space = new Space();
  const { page } = await openApp({ space, phone: true });
  const enter = async () => {
    await page.getByLabel('URL-address').fill(`${space.url}/org/sso`);
    await rest(page);
    await page.getByRole('button', { name: 'Continue' }).click();
  };
  await enter();
  await page.getByRole('button', { name: 'Close' }).click();
  await enter();
  await page
    .frameLocator('iframe')
    .getByRole('button', { name: accountOf('orlova').email })
    .click();
  await page.getByRole('heading', { name: 'Проекты', level: 1 }).waitFor();
  await expectDashboardOf(page, 'Марина Орлова');
  // The password belongs to the other system.
  await goTo(page, '#/user');
  await page.getByLabel('Телефон').waitFor();
  await expect.poll(() => page.getByLabel('Пароль', { exact: true }).isVisible()).toBe(false);
});

test.each([
  ['one that exists', `#/project-works/pj=${projects.house1.id}`, 'Секция А'],
  ['one that does not', '#/no-such-page', 'ЖК «Речной»'],
])('a login that is over before the pages have arrived waits for the wanted page: %s', async (_, at, text) => {
  const { page } = await openApp({ at });
  const pages = await holdBack(page, '**/pages-*.js');
  await logIn(page, 'admin');
  await expect.poll(() => storedUser(page)).toContain('Анна Соколова');
  expect(pages.count).toBe(1);
  pages.release();
  await page.getByText(text).waitFor();
});
