import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { accounts } from '../local/server/sample/accounts.ts';
import { projects } from '../local/server/sample/places.ts';
import { connect } from '../local/server/connect.ts';
import { openApp, Space, waitOutTapGuard } from './journey.ts';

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
  },
};

const SCREENS = [
  { locale: 'ru', width: 390 },
  { locale: 'en', width: 1440 },
] as const;

/** A page that only users may see, with what they had chosen on it. */
const WANTED = '#/gallery/filter=late';
const SINGLE_SIGN_ON = { scc: { def: { features: { keyCloak: true } } } };

const accountOf = (name: string) => accounts.find(({ email }) => email.startsWith(`${name}@`))!;
const addressOf = (page: Page) => page.evaluate(() => location.hash);
const storedUser = (page: Page) => page.evaluate(() => localStorage.getItem('kv-user'));

async function expectDashboardOf(page: Page, name: string): Promise<void> {
  await page.locator('.page-dashboard-projects .project-row').first().waitFor();
  await expect.poll(() => storedUser(page)).toContain(name);
}

async function logIn(page: Page, name: string, { email, password, logIn: button }: (typeof TEXTS)['en'] = TEXTS.en) {
  const account = accountOf(name);
  // After a logout the former page is still sliding out.
  const form = page.locator('.page-login');
  await form.getByLabel(email).fill(account.email);
  await form.getByLabel(password).fill(account.password);
  await form.getByRole('button', { name: button }).press('Enter');
}

test.each(SCREENS)('a link waits for the login, $locale at $width px', async ({ locale, width }) => {
  const texts = TEXTS[locale];
  const { page } = await openApp({ at: WANTED, locale, width });
  const email = page.getByLabel(texts.email);
  await email.fill('admin');
  await page.getByText(texts.wrongEmail).waitFor();
  await email.fill(accountOf('admin').email);
  await page.keyboard.press('Tab');
  await page.keyboard.type('wrong');
  await page.keyboard.press('Enter');
  await page.getByText(texts.wrong).waitFor();
  expect(await page.getByLabel(texts.password).getAttribute('aria-invalid')).toBe('true');
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(width);

  await logIn(page, 'admin', texts);
  await page.getByRole('heading', { name: 'Анна Соколова' }).waitFor();
  expect(await addressOf(page)).toBe(WANTED);
});

test.each(SCREENS)('a forgotten password is set by a mailed link, $locale', async ({ locale, width }) => {
  const texts = TEXTS[locale];
  const { page, space } = await openApp({ locale, width });
  const { email } = accountOf('orlova');
  await page.getByRole('button', { name: texts.remind }).click();
  await page.getByLabel(texts.email).fill(email);
  await page.getByRole('button', { name: texts.send }).click();
  await page.getByText(texts.isSent).waitFor();
  const [mail] = await space.mails();
  expect(mail?.to).toBe(email);

  // Somebody else is logged in where the link is opened.
  const { page: other } = await openApp({ space, as: 'admin', at: new URL(mail!.link).hash, locale, width });
  await other.getByLabel(texts.password).fill('Another-2025!');
  await other.getByRole('button', { name: texts.set }).click();
  await other.getByLabel(texts.email).fill(email);
  await other.getByLabel(texts.password).fill('Another-2025!');
  await other.getByRole('button', { name: texts.logIn }).click();
  await expectDashboardOf(other, 'Марина Орлова');
});

test('single sign-on leads back to the wanted page and leaves no token in the address', async () => {
  const { page } = await openApp({ at: WANTED, stored: SINGLE_SIGN_ON });
  await page.getByRole('button', { name: 'Refuse' }).click();
  await page.getByText('An error has occurred on the server').waitFor();
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByRole('button', { name: accountOf('orlova').email }).click();
  await page.getByRole('button', { name: 'Log out' }).waitFor();
  expect(await addressOf(page)).toBe(WANTED);
  await expect.poll(() => storedUser(page)).toContain('Марина Орлова');
  await page.goBack();
  expect(page.url()).not.toContain('accessToken');
});

test.each(['', 'orlova'])('a landing address that somebody made up logs nobody in (%s)', async (as) => {
  const space = new Space();
  const thief = await connect(space.url, 'petrov');
  const at = `#/successLogin?accessToken=${thief.token}&userId=${thief.userId}`;
  const { page } = await openApp({ space, as, at });
  if (as) await expectDashboardOf(page, 'Марина Орлова');
  else await page.getByLabel('Email').waitFor();
  expect(String(await storedUser(page))).not.toContain(thief.userId);
});

test('on a phone one enters the organisation first, by its address, and sees its logo', async () => {
  const space = new Space();
  const { page } = await openApp({ space, phone: true });
  await page.getByLabel('URL-address').fill(`${space.url}/nobody`);
  await page.keyboard.press('Enter');
  await page.getByText('Invalid url').waitFor();
  await page.getByLabel('URL-address').fill(`${space.url}/org/stroygrad`);
  await waitOutTapGuard(page);
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('img', { name: 'СтройГрад' }).waitFor();
  await logIn(page, 'admin');
  await expectDashboardOf(page, 'Анна Соколова');
});

test.each(SCREENS)('without a server the login says so, $locale', async ({ locale, width }) => {
  const { page, space } = await openApp({ locale, width });
  await page.getByLabel(TEXTS[locale].email).waitFor();
  await space.setFaults({ match: '*', drop: true });
  await logIn(page, 'admin', TEXTS[locale]);
  await page.getByText(TEXTS[locale].gone).waitFor();
});

test('an organisation with single sign-on logs in inside the phone; whoever closes that page chooses again', async () => {
  const space = new Space();
  const { page } = await openApp({ space, phone: true });
  const enter = async () => {
    await page.getByLabel('URL-address').fill(`${space.url}/org/sso`);
    await waitOutTapGuard(page);
    await page.getByRole('button', { name: 'Continue' }).click();
  };
  await enter();
  await page.getByRole('button', { name: 'Close' }).click();
  await enter();
  await page
    .frameLocator('iframe')
    .getByRole('button', { name: accountOf('clarke').email })
    .click();
  await expectDashboardOf(page, 'James Clarke');
});

test('the next user of a phone finds nothing of the former', async () => {
  const { page } = await openApp({ phone: true, at: WANTED, stored: { 'subnet-domain': 'none.example' } });
  await logIn(page, 'clarke');
  await page.getByRole('heading', { name: 'James Clarke' }).waitFor();
  const FILE = 'Tarnell/temp/secret.txt';
  await page.evaluate(async (file) => {
    const { files } = globalThis.phoneBridge!;
    await files!.write(files!.dataFolder + file, 'secret');
    localStorage.setItem('kv-draft', 'secret');
  }, FILE);

  await waitOutTapGuard(page);
  await page.getByRole('button', { name: 'Log out' }).click();
  await logIn(page, 'admin');
  await expectDashboardOf(page, 'Анна Соколова');
  const left = await page.evaluate(async (file) => {
    const { files } = globalThis.phoneBridge!;
    const isThere = await files!.getFile(files!.dataFolder + file).then(Boolean, () => false);
    return { isThere, values: JSON.stringify(localStorage) };
  }, FILE);
  expect(left.isThere).toBe(false);
  expect(left.values).not.toMatch(/secret|inspect\.example/);
  expect(await addressOf(page)).toBe('#/dashboard-projects');
});

test.each([
  ['one that exists', `#/project-works/pj=${projects.house1.id}`, 'Секция А'],
  ['one that does not', '#/no-such-page', 'ЖК «Речной»'],
])('a login that is over before the pages have arrived waits for the wanted page: %s', async (_, at, text) => {
  const { page } = await openApp({ at });
  let letThrough!: () => void;
  const held = new Promise<void>((resolve) => (letThrough = resolve));
  await page.route('**/lateParticipants-*.js', (route) => held.then(() => route.continue()));
  await logIn(page, 'admin');
  await expect.poll(() => storedUser(page)).toContain('Анна Соколова');
  letThrough();
  await page.getByText(text).waitFor();
});
