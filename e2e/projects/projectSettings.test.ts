import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { projects } from '../../local/server/sample/places.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp, type Space } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { holdBack } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { addressOf, notice } from '../steps/projectPages.ts';

const ROOT = addressOf('project-settings', projects.riverside);
const WORK = addressOf('project-settings', projects.sectionA);

const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });
const valueOf = (page: Page, name: string) => expect.poll(() => field(page, name).inputValue());
const picked = (page: Page, name: string) => page.getByRole('button', { name });
const apply = (page: Page) => tap(page.locator('.btn-done:visible'));

/** What has reached the server so far, each as "/field value". */
async function changes(space: Space): Promise<string[]> {
  const requests = await space.requests('PATCH /nrs/project');
  const operations = requests.flatMap(({ body }) => (body as { patch: { path: string; value: unknown }[] }).patch);
  return operations.map(({ path, value }) => `${path} ${String(value)}`);
}

async function enter(page: Page, name: string, text: string): Promise<void> {
  await field(page, name).fill(text);
  await field(page, name).blur();
}

test.each([
  {
    locale: 'en',
    width: 1440,
    name: 'Structure Element Name',
    code: 'Pattern of issue number',
    city: 'City',
    token: '{Number}',
  },
  {
    locale: 'ru',
    width: 390,
    name: 'Название элемента структуры',
    code: 'Шаблон номера замечания',
    city: 'Город',
    token: '{Номер}',
  },
] as const)('a work shows what it inherits and saves field by field: $locale', async ({ locale, width, ...texts }) => {
  const { page, space } = await openApp({ as: 'orlova', at: WORK, locale, width });
  await valueOf(page, texts.city).toBe('Приозёрск');
  await valueOf(page, texts.code).toBe(`RV-${texts.token}`);
  await expect.poll(() => page.locator('.project-notify-time').isVisible()).toBe(false);
  // Who visits a field takes over what it shows.
  for (const name of [texts.code, texts.city]) await field(page, name).focus();

  await enter(page, texts.name, 'A & B');
  await page.getByRole('heading', { name: 'A & B' }).waitFor();
  await enter(page, texts.name, 'A & B');
  await enter(page, texts.name, '  ');
  await valueOf(page, texts.name).toBe('A & B');
  await enter(page, texts.code, 'S-');
  await notice(page, texts.token).waitFor();
  await enter(page, texts.code, `S-${texts.token}`);
  await enter(page, texts.city, 'Выборг');
  await expect
    .poll(() => changes(space))
    .toEqual(['/code RV-[CODE]', '/reportCity Приозёрск', '/name A & B', '/code S-[CODE]', '/reportCity Выборг']);

  await page.reload();
  await valueOf(page, texts.city).toBe('Выборг');
  await enter(page, texts.city, '');
  await valueOf(page, texts.city).toBe('Приозёрск');
});

test('quick edits undo neither each other nor what the user is typing', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: ROOT });
  await valueOf(page, 'General contractor').toBe('СтройГрад');
  expect(await findSerious(page, '.item-settings')).toEqual([]);
  await enter(page, 'Name attribute', 'First');
  await enter(page, 'General contractor', 'Second');
  await page.getByText('Carried to Morvel').click();
  await field(page, 'General planner').fill('Half typ');

  const admin = await connect(space.url, 'admin');
  const patch = [{ op: 'add', path: '/reportCity', value: 'Выборг' }];
  await admin.send('PATCH', '/nrs/project', { ids: [projects.riverside.id], patch });
  await valueOf(page, 'City').toBe('Выборг');
  await page.keyboard.type('ed\n');
  await expect
    .poll(async () => (await admin.read(`/project?ids=${projects.riverside.id}`))[0]!.attributes)
    .toEqual({
      name: 'First',
      gencontractor: 'Second',
      genplaner: 'Half typed',
      status: 'carryToMorvel',
      contract: 'directContract',
    });

  // What was typed and taken back is no edit.
  await field(page, 'City').fill('Выб');
  await page.keyboard.press('Home');
  const later = [
    { op: 'add', path: '/reportCity', value: 'Псков' },
    { op: 'add', path: '/name', value: 'Riverbank' },
  ];
  await admin.send('PATCH', '/nrs/project', { ids: [projects.riverside.id], patch: later });
  await page.getByRole('heading', { name: 'Riverbank' }).waitFor();
  // Had the field been written to, the next letters would go to its end.
  expect(await field(page, 'City').evaluate((input: HTMLInputElement) => input.selectionStart)).toBe(0);
  await enter(page, 'City', 'Выборг');
  await valueOf(page, 'City').toBe('Псков');
});

test('on a phone a date stays inside that of the project, and says so', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: WORK, phone: true });
  const admin = await connect(space.url, 'admin');
  const setStart = (ids: string[], day: number) =>
    admin.send('PATCH', '/nrs/project', {
      ids,
      patch: [{ op: 'add', path: '/startDate', value: new Date(2024, 2, day).getTime() }],
    });
  await setStart([projects.riverside.id], 10);
  await setStart([projects.sectionA.id], 20);
  await page.reload();
  await picked(page, 'Start Date 20 March 2024').waitFor();
  await rest(page);

  await tap(picked(page, 'Start Date'));
  await page.locator('.page-select-date').waitFor();
  await rest(page);
  await tap(page.getByRole('button', { name: '9', exact: true }), { force: true });
  await notice(page, "Start of structure element can't be earlier than start of the project").waitFor();
  await tap(page.getByRole('button', { name: '12', exact: true }));
  await apply(page);
  await picked(page, 'Start Date 12 March 2024 0:00').waitFor();
  await expect.poll(async () => (await changes(space)).at(-1)).toBe(`/startDate ${new Date(2024, 2, 12).getTime()}`);
});

test('the day and the time of a project are picked; going back saves nothing', async () => {
  const { page, space } = await openApp({ as: 'admin', at: ROOT });
  await tap(picked(page, 'End Date 30 June 2027'));
  await tap(page.getByRole('button', { name: 'Cancel' }));
  await tap(picked(page, 'Notification time 8:00'));
  await tap(page.locator('.page-select-time .kdp-hour-17'));
  await apply(page);
  for (const shown of ['Monday', 'Sunday']) {
    await tap(picked(page, `Week begins ${shown}`));
    await tap(page.getByRole('option', { name: 'Sunday' }));
    await apply(page);
  }
  await picked(page, 'Notification time 17:00').waitFor();
  await expect.poll(() => changes(space)).toEqual(['/notifyTime 61200000', '/startDayOfWeek 0', '/startDayOfWeek ']);
  await expect.poll(() => page.locator('.project-day-of-week .picked-value').innerText()).toBe('');
});

test('a choice that is taken back before the server has heard of it ends as the user left it', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: ROOT });
  await valueOf(page, 'General contractor').toBe('СтройГрад');
  const held = await holdBack(page, /\/nrs\/project$/);
  await page.getByRole('radio', { name: 'In build stage' }).focus();
  for (const key of ['ArrowDown', 'ArrowUp']) await page.keyboard.press(key);
  await expect.poll(() => held.count).toBe(1);
  held.release();
  await expect
    .poll(() => changes(space))
    .toEqual(['/attributes/status carryToMorvel', '/attributes/status buildStage']);
});

test('what is typed when the address leads to another project is saved in its own', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: WORK });
  await valueOf(page, 'City').toBe('Приозёрск');
  await field(page, 'City').fill('Выборг');
  await goTo(page, ROOT);
  await valueOf(page, 'Project Name').toBe('ЖК «Речной»');
  await expect
    .poll(() => space.requests('PATCH'))
    .toMatchObject([{ body: { ids: [projects.sectionA.id], patch: [{ value: 'Выборг' }] } }]);
});

test('a text that the server refuses stays in its field, also when another field is visited, and is sent when it is left again', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: ROOT, width: 390 });
  await valueOf(page, 'Project Name').toBe('ЖК «Речной»');
  await space.setFaults({ match: 'PATCH /nrs/project', nth: 1, refuse: 129 });
  await enter(page, 'Project Name', 'Mine');
  await notice(page, "You don't have access").waitFor();
  await field(page, 'General contractor').focus();
  await field(page, 'Project Name').focus();
  await valueOf(page, 'Project Name').toBe('Mine');
  await field(page, 'Project Name').blur();
  await expect.poll(() => changes(space)).toEqual(['/name Mine', '/name Mine']);
  await page.getByRole('heading', { name: 'Mine' }).waitFor();
});

test('what is typed when the user goes back is saved, and a slow server does not cover the page to which he goes', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: addressOf('project-works', projects.riverside) });
  await rest(page);
  await goTo(page, ROOT);
  await valueOf(page, 'City').toBe('Приозёрск');
  const reading = await holdBack(page, /\/nrs\/project\?/);
  await tap(picked(page, 'End Date'));
  await expect.poll(() => reading.count).toBeGreaterThan(0);
  await page.goBack();
  await rest(page);
  await expect.poll(() => page.locator('.kv-overflow-late').count()).toBe(0);
  await page.goForward();
  await valueOf(page, 'City').toBe('Приозёрск');
  // The answer opens no calendar any more.
  reading.release();
  await rest(page);
  const held = await holdBack(page, /\/nrs\/project$/);
  await field(page, 'City').fill('Выборг');
  await page.goBack();
  await expect.poll(() => held.count).toBe(1);
  await rest(page);
  await expect.poll(() => page.locator('.kv-overflow-late').count()).toBe(0);
  held.release();
  await expect.poll(() => changes(space)).toEqual(['/reportCity Выборг']);
});

test.each<[string, (page: Page) => Promise<unknown>, (page: Page) => Promise<unknown>, unknown]>([
  [
    'an attribute',
    (page) => page.getByText("Agent's Assignment").click(),
    (page) => page.locator('.project-attribute-contract :checked').inputValue(),
    'agentsAssignment',
  ],
  [
    'a picked day',
    async (page) => {
      await tap(picked(page, 'Week begins'));
      await tap(page.getByRole('option', { name: 'Friday' }));
      await apply(page);
    },
    (page) => page.locator('.project-day-of-week .picked-value').innerText(),
    'Friday',
  ],
])('the server refuses %s once: the old choice comes back, with a notice', async (_, act, read, wanted) => {
  const { page, space } = await openApp({ as: 'orlova', at: ROOT, width: 390 });
  await valueOf(page, 'Project Name').toBe('ЖК «Речной»');
  const old = await read(page);
  await space.setFaults({ match: 'PATCH /nrs/project', nth: 1, refuse: 129 });
  await act(page);
  await notice(page, "You don't have access").getByRole('button').click();
  await expect.poll(() => read(page)).toBe(old);

  await act(page);
  await expect.poll(() => space.requests('PATCH')).toMatchObject([{}, { status: 200 }]);
  await expect.poll(() => read(page)).toBe(wanted);
});

test('an inspector reads the settings and changes none', async () => {
  const { page, space } = await openApp({ as: 'clarke', at: WORK });
  await valueOf(page, 'City').toBe('Приозёрск');
  await expect.poll(() => field(page, 'City').isEditable()).toBe(false);
  for (const control of [field(page, 'City'), picked(page, 'End Date'), page.getByText('Direct contract')]) {
    await tap(control);
    await notice(page, 'permission to update').getByRole('button').click();
    await notice(page, 'permission to update').waitFor({ state: 'hidden' });
  }
  await expect.poll(() => page.getByRole('radio', { checked: true }).count()).toBe(0);
  await expect.poll(() => changes(space)).toEqual([]);
});
