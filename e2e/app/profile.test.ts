/*
 * Checks the user's own page: saving name, phone and picture, changing the password and turning on
 * an authenticator. The tests type as a user would and look for the outcome in the page, in other
 * sessions on the same space and, through readUser, in the server's record. Faults set on the
 * space make the server refuse or fail a chosen request, to show that the page then returns to
 * what was saved. Several expectations count requests, so it matters when the space's record of
 * them is cleared.
 */
import jsqr from 'jsqr';
import { Secret, TOTP, URI } from 'otpauth';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { projects } from '../../local/server/sample/places.ts';
import { findHardToHit } from '../steps/findHardToHit.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp, type Space } from '../steps/journey.ts';
import { accountOf, expectDashboardOf, logIn, storedUser } from '../steps/loginPage.ts';
import { holdBack } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { addressOf, notice } from '../steps/projectPages.ts';

const AT = '#/user';
const PICTURE = { name: 'me.png', mimeType: 'image/png' };

/**
 * `exact` is needed because 'Password' would otherwise match 'Password confirmation' as well.
 */
const field = (page: Page, name: string) => page.locator('.page-user').getByLabel(name, { exact: true });
const valueOf = (page: Page, name: string) => expect.poll(() => field(page, name).inputValue());
/**
 * Flattens the changes sent in all recorded PATCH requests into one list; an empty one means that
 * the page sent no change to the server.
 */
const patches = async (space: Space) =>
  (await space.requests('PATCH /nrs/user')).flatMap(({ body }) => (body as { patch: object[] }).patch);

/**
 * Asks as the administrator over a connection of its own, so the answer is what the server has
 * stored, whatever the page shows.
 */
async function readUser(space: Space, login: string) {
  const [user] = await (await connect(space.url, 'admin')).read(`/user?ids=${accountOf(login).id}`);
  return user!;
}

/** Types as a user does who never touches the mouse. */
async function fillByTab(page: Page, values: Readonly<Record<string, string>>): Promise<void> {
  for (const [name, value] of Object.entries(values)) {
    // Selecting the old text makes the typing replace it, and the Tab afterwards leaves the field,
    // which is what saves it. Fields are filled in the order in which the caller lists them.
    await field(page, name).focus();
    await page.keyboard.press('ControlOrMeta+A');
    await page.keyboard.type(value);
    await page.keyboard.press('Tab');
  }
}

test('name, phone and picture are saved one by one, and show in the menu and to a colleague', async () => {
  const { page, space } = await openApp({ as: 'orlova', locale: 'ru', width: 390, touch: true });
  const { page: colleague } = await openApp({ as: 'admin', at: addressOf('project-ic', projects.riverside), space });
  const { page: other } = await openApp({ as: 'orlova', at: AT, space, locale: 'ru' });
  // The second session must have loaded the old name first, so that the new one can reach it only
  // as an update.
  await valueOf(other, 'Имя').toBe('Марина Орлова');
  await page.locator('.project-row').first().waitFor();
  await tap(page.locator('.menu-action:visible'));
  await tap(page.getByRole('dialog').getByText('Марина Орлова'));
  await valueOf(page, 'Телефон').toBe('+7 000 000-01-02');
  await valueOf(page, 'Компания').toBe('СтройГрад');
  await rest(page);
  expect([...(await findSerious(page, '.page-user')), ...(await findHardToHit(page, '.page-user'))]).toEqual([]);

  // The answer for the name arrives while the phone is typed.
  const { release } = await holdBack(page, /\/nrs\/user$/);
  // The angle brackets are part of the name. The later searches for the same text succeed only
  // where it is shown as text and not taken for markup.
  await fillByTab(page, { Имя: 'Марина <b>Ковалёва</b>' });
  await page.keyboard.press('Shift+Tab');
  await field(page, 'Телефон').fill('+7000111');
  // The answer let through here belongs to the name. It must not overwrite the phone number still
  // being typed, which is saved only by the Tab that follows.
  release();
  await valueOf(other, 'Имя').toBe('Марина <b>Ковалёва</b>');
  await valueOf(page, 'Телефон').toBe('+7000111');
  await page.keyboard.press('Tab');
  await valueOf(other, 'Телефон').toBe('+7000111');
  await colleague.getByText('Марина <b>Ковалёва</b>').first().waitFor();
  await rest(page);
  await tap(page.locator('.menu-action:visible'));
  await page.getByRole('dialog').getByText('Марина <b>Ковалёва</b>').waitFor();
  await tap(page.getByRole('dialog').getByText('Марина <b>Ковалёва</b>'));

  // This empties the record of requests too: the name and phone were sent earlier, yet the list of
  // patches is expected to be empty below.
  await space.clearFaults();
  for (const name of ['Имя', 'Телефон']) {
    await fillByTab(page, { [name]: ' ' });
    await notice(page, 'Это поле обязательно').waitFor();
  }
  // The blank values were turned down in the page itself, with a notice and without a request. The
  // reload then brings back the saved phone.
  await expect.poll(() => patches(space)).toEqual([]);
  await page.reload();
  await valueOf(page, 'Телефон').toBe('+7000111');

  await space.setFaults({ match: 'PATCH /nrs/user', nth: 1, refuse: 129 });
  await fillByTab(page, { Имя: 'Кто-то' });
  await notice(page, 'нет доступа').waitFor();
  // The page showed the new name before the server refused it, so it has to put the saved one
  // back.
  await valueOf(page, 'Имя').toBe('Марина <b>Ковалёва</b>');

  const picture = page.locator('.page-user .thumb-avatar');
  const shown = (on: Page) =>
    expect.poll(() => on.locator('.page-user .thumb-avatar').evaluate((element) => element.style.backgroundImage));
  await space.setFaults({ match: 'POST /nrs/profile/avatar', nth: 1, status: 500 });
  const former = await picture.evaluate((element) => element.style.backgroundImage);
  const upload = page.locator('.upload-new-avatar input');
  // A screenshot is a handy real PNG. This first upload meets the fault and must leave the former
  // picture; the same upload succeeds below because the fault was for the first request alone.
  await upload.setInputFiles({ ...PICTURE, buffer: await page.screenshot() });
  await notice(page, 'Не удалось загрузить аватар').waitFor();
  await shown(page).toBe(former);
  await rest(page);
  await upload.setInputFiles({ ...PICTURE, buffer: await page.screenshot() });
  // Looked for in the other session, which can know the picture only from the server.
  await shown(other).toMatch(/avatars\/\w+-\d+\//);
  await tap(page.getByRole('button', { name: 'Удалить' }));
  await shown(other).toBe('');
  // The browser's own way back leaves the field too.
  await field(page, 'Телефон').fill('+7000222');
  await page.goBack();
  // Read from the server because the step back has left the page. The empty avatar confirms the
  // removal at the same time.
  await expect.poll(() => readUser(space, 'orlova')).toMatchObject({ phone: '+7000222', avatar: '' });
});

test('a new password must be strong and typed twice; it keeps the session and works at the next login', async () => {
  const { page, space } = await openApp({ as: 'clarke', at: AT, width: 1440 });
  await valueOf(page, 'Name').toBe('James Clarke');
  const NEW = 'Quay-side-2031';
  const type = (password: string, confirmation: string) =>
    fillByTab(page, { Password: password, 'Password confirmation': confirmation });
  // The first pair differs by one character. 'Ab-4567' has seven characters, one short of the
  // eight that the notice mentions. 'password1' is long enough with nine, so its notice is about a
  // letter instead. The third column is just a fragment of the message.
  for (const [password, confirmation, message] of [
    [NEW, `${NEW}!`, 'Passwords'],
    ['Ab-4567', 'Ab-4567', '8'],
    ['password1', 'password1', 'letter'],
  ] as const) {
    await type(password, confirmation);
    await notice(page, message).waitFor();
    // A password turned down by the page stays in the field for correction; the reload clears it
    // before the next case.
    await valueOf(page, 'Password').toBe(password);
    await page.reload();
    await valueOf(page, 'Name').toBe('James Clarke');
  }
  await expect.poll(() => patches(space)).toEqual([]);

  await space.setFaults({ match: 'PATCH /nrs/user', nth: 1, refuse: 237 });
  await type(NEW, NEW);
  await notice(page, 'already used such a password').waitFor();
  // Unlike the refusals above, one that comes from the server empties both fields.
  await valueOf(page, 'Password').toBe('');
  await valueOf(page, 'Password confirmation').toBe('');

  const token = await storedUser(page);
  await type(NEW, NEW);
  await notice(page, 'successfully').waitFor();
  // Changing the password replaces the stored login. Saving a phone number after the reload shows
  // that the new one is accepted.
  await expect.poll(() => storedUser(page)).not.toBe(token);
  await page.reload();
  await fillByTab(page, { Telephone: '+44123' });
  await expect.poll(() => readUser(space, 'clarke')).toMatchObject({ phone: '+44123' });

  const { page: next } = await openApp({ space });
  await logIn(next, 'clarke');
  // The old password must fail now. Either message will do, and `first` covers the case that both
  // are shown.
  await next.getByText('Wrong').or(next.getByText('attempts')).first().waitFor();
  await logIn(next, 'clarke', NEW);
  await expectDashboardOf(next, accountOf('clarke').email);
});

test('with single sign-on, the password cannot be changed here', async () => {
  const stored = { scc: { def: { features: { keyCloak: true } } } };
  const { page } = await openApp({ as: 'clarke', at: AT, stored });
  // Waits for the page to be filled, so that the count of zero below is not that of a page still
  // loading.
  await valueOf(page, 'Name').toBe('James Clarke');
  await expect.poll(() => page.locator('.page-user [type=password]').filter({ visible: true }).count()).toBe(0);
});

/** Reads the picture as the camera of a phone does. */
async function readKey(page: Page): Promise<{ totp: TOTP; secret: string }> {
  // The picture is decoded before it is drawn, as its size and pixels may not be ready earlier.
  // The pixels go back as a plain array, which survives the trip from the browser, and become the
  // typed array that jsqr takes afterwards.
  const { data, width, height } = await page.getByAltText('QRCode').evaluate(async (image: HTMLImageElement) => {
    await image.decode();
    const canvas = new OffscreenCanvas(image.naturalWidth, image.naturalHeight);
    const context = canvas.getContext('2d')!;
    context.drawImage(image, 0, 0);
    const pixels = context.getImageData(0, 0, canvas.width, canvas.height);
    return { data: [...pixels.data], width: canvas.width, height: canvas.height };
  });
  const code = jsqr(Uint8ClampedArray.from(data), width, height);
  // The code holds a key address that otpauth can parse. If no code is found, jsqr gives null and
  // the test fails here.
  const totp = URI.parse(code!.data) as TOTP;
  return { totp, secret: totp.secret.base32 };
}

test('an authenticator counts once a code of the shown key has been accepted', async () => {
  const { page, space } = await openApp({ as: 'clarke', at: AT });
  const choice = (name: string) => page.getByRole('radio', { name });
  const key = page.getByLabel('Authentication key');
  // Returns the whole settings, so the comparisons below also notice a change to anything besides
  // the type.
  const storedType = async () => (await readUser(space, 'clarke')).settings as object;
  const enter = async (code: string) => {
    await page.getByLabel('Authentication Code (6 digits)').fill(code);
    // The double click must send a single check: the record has one request after the first code
    // and two after the second.
    await page.getByRole('button', { name: 'Finish' }).dblclick();
  };
  await choice('Email').waitFor();
  const settings = await storedType();

  await space.setFaults({ match: 'GET /nrs/2fa', nth: 1, refuse: 129 });
  await choice('Google Authenticator').click();
  // The key could not be fetched, so the choice falls back to Email. The second click is past the
  // fault and gets one.
  await expect.poll(() => choice('Email').isChecked()).toBe(true);
  await choice('Google Authenticator').click();
  await key.waitFor();
  expect(await findSerious(page, '.page-user')).toEqual([]);
  const former = await readKey(page);
  await expect.poll(() => key.inputValue()).toBe(former.secret);

  await page.getByRole('button', { name: 'Get a new key' }).click();
  await expect.poll(() => key.inputValue()).not.toBe(former.secret);
  const current = await readKey(page);
  const checks = () => space.requests('POST /nrs/2fa/validation');
  await enter(new TOTP({ secret: new Secret() }).generate());
  // Waiting for the first check keeps the two wrong codes apart, so that both are certain to be
  // sent.
  await expect.poll(checks).toHaveLength(1);
  // A code of the replaced key is refused just like one of a random key, so asking for a new key
  // ends the old one.
  await enter(former.totp.generate());
  await expect.poll(checks).toMatchObject([{ status: 400 }, { status: 400 }]);
  await notice(page, 'The entered code is not valid').waitFor();
  await expect.poll(() => storedType()).toEqual(settings);
  await enter(current.totp.generate());
  await key.waitFor({ state: 'detached' });
  await expect.poll(() => storedType()).toEqual({ ...settings, tfaType: 'google' });
  await page.reload();
  await expect.poll(() => choice('Google Authenticator').isChecked()).toBe(true);

  await space.setFaults({ match: 'PATCH /nrs/user', nth: 1, refuse: 129 });
  await choice('Email').click();
  await notice(page, "You don't have access").waitFor();
  // The server refused the switch back to Email, so the choice must return to the authenticator,
  // which is still in force.
  await expect.poll(() => choice('Google Authenticator').isChecked()).toBe(true);
});
