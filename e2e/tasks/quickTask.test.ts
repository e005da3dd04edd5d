import { Buffer } from 'node:buffer';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects } from '../../local/server/sample/places.ts';
import { awaitSync } from '../steps/flightMode.ts';
import { openApp } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { openTaskTab } from '../steps/openTaskTab.ts';
import { addressOf, notice } from '../steps/projectPages.ts';

const SCREENS = [
  {
    screen: { locale: 'en', width: 1440 },
    ...{ create: 'Create', createAndOpen: 'Create and open', name: 'Name', description: 'Description' },
    ...{ template: 'Select a template', yes: 'Yes', no: 'No', due: 'Due date', search: 'Search' },
  },
  {
    screen: { locale: 'ru', width: 390, touch: true },
    ...{ create: 'Создать', createAndOpen: 'Создать и открыть', name: 'Название', description: 'Описание' },
    ...{ template: 'Выбрать шаблон', yes: 'Да', no: 'Нет', due: 'Срок устранения', search: 'Поиск' },
  },
] as const;

test.each(SCREENS)('a new task is noted in a few steps, once: $screen.locale', async (texts) => {
  const { page, space } = await openApp({
    as: 'orlova',
    at: addressOf('project-remarks', projects.sectionB),
    ...texts.screen,
  });
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const field = (name: string) => page.getByRole('textbox', { name, exact: true });
  const created = async () => (await space.requests('POST /nrs/task')).map(({ body }) => body as { id: string });
  const open = () => tap(page.locator('.big-blue-btn').last());
  const chooseTemplate = async () => {
    await button(texts.template).click();
    // The word stands in the description only.
    await page.getByPlaceholder(texts.search, { exact: true }).fill('рейкой');
    await page.getByText('Ровность стяжки').click();
  };
  await page.getByText('Промочка с кровли, квартира 48').waitFor();
  await open();
  await expect.poll(() => button(texts.create).isDisabled()).toBe(true);
  await field(texts.name).fill('   ');
  await expect.poll(() => button(texts.createAndOpen).isDisabled()).toBe(true);

  await field(texts.name).fill('Нет перил');
  await chooseTemplate();
  await button(texts.no).click();
  await expect.poll(() => field(texts.name).inputValue()).toBe('Нет перил');
  await chooseTemplate();
  await button(texts.yes).click();
  await expect.poll(() => field(texts.name).inputValue()).toBe('Ровность стяжки');
  await field(texts.due).fill('05.11.2031');

  // The server creates the task, but its answer is lost, so the request is repeated.
  await space.setFaults({ match: 'POST /nrs/task', nth: 1, drop: 'answer' });
  await button(texts.create).dblclick();
  await field(texts.name).waitFor({ state: 'detached' });
  await expect.poll(() => page.getByText('Ровность стяжки').count()).toBe(1);
  const [first] = await created();
  await expect.poll(async () => new Set((await created()).map(({ id }) => id)).size).toBe(1);
  expect(first).toMatchObject({
    docNumber: 'ПП 14-2022',
    dueDate: new Date(2031, 10, 5, 23, 59, 59, 999).getTime(),
  });

  await open();
  await expect.poll(() => field(texts.name).inputValue()).toBe('');
  await field(texts.name).fill('A & B <i>');
  await space.setFaults({ match: 'POST /nrs/task', nth: 1, refuse: 129 });
  await button(texts.createAndOpen).click();
  await notice(page, /access|доступ/).waitFor();
  await expect.poll(() => field(texts.name).inputValue()).toBe('A & B <i>');
  await button(texts.createAndOpen).click();
  await page.locator('#task-state-radio-buttons').waitFor();
  await expect.poll(() => field(texts.name).inputValue()).toBe('A & B <i>');
});

test('who has closed the list of open tasks sees his new one there, or is told that his filters hide it', async () => {
  const { page } = await openApp({ as: 'orlova', at: addressOf('project-remarks', projects.sectionB) });
  const first = page.locator('.task-card').first();
  await first.waitFor();
  for (const state of ['completed', 'opened']) await tap(page.locator(`.state-${state}`));
  await tap(page.locator('.big-blue-btn').last());
  await page.getByRole('textbox', { name: 'Name', exact: true }).fill('No handrail');
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await page.locator('.task-card').getByText('No handrail').waitFor();
  await tap(page.locator('.filter-add'));
  await tap(page.getByRole('button', { name: 'With a precept', exact: true }));
  await tap(page.locator('.apply-me'));
  await page.getByText('Filters are on').waitFor();
  await tap(page.locator('.big-blue-btn').last());
  await page.getByRole('textbox', { name: 'Name', exact: true }).fill('No railing');
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await notice(page, 'the filter hides it').getByRole('button', { name: 'Open', exact: true }).click();
  await page.locator('#task-state-radio-buttons').waitFor();
  await expect.poll(() => page.getByRole('textbox', { name: 'Name', exact: true }).inputValue()).toBe('No railing');
});

async function readNewFiles(url: string) {
  const user = await connect(url, 'orlova');
  const files = await user.read<{ urlToFile?: string; ancestry: string; latitude?: number }[]>('/attachment');
  return files.filter(({ urlToFile }) => urlToFile?.startsWith('attachments/'));
}

test('photos and files that are added on a phone reach the new task, none of them twice, with the place of the photo', async () => {
  const { page, space } = await openApp({
    as: 'orlova',
    phone: true,
    at: addressOf('project-remarks', projects.sectionB),
  });
  const names = page.getByRole('dialog').getByText(/\.jpg$/);
  const add = async (way: string) => {
    await tap(page.getByText('Upload file'));
    await page.getByRole('menuitem', { name: way, exact: true }).click();
    await page.getByRole('menu').waitFor({ state: 'detached' });
  };
  await awaitSync(page);
  await tap(page.locator('.big-blue-btn').last());
  await expect.poll(() => page.getByRole('button', { name: 'Create', exact: true }).isDisabled()).toBe(true);
  for (const count of [1, 2]) {
    await add('Take a photo');
    await expect.poll(() => names.count()).toBe(count);
  }
  const file = { name: 'image.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('roof') };
  const picker = page.waitForEvent('filechooser');
  await add('Upload');
  await (await picker).setFiles([file]);
  await expect.poll(() => names.count()).toBe(3);
  // The user has walked on before he notes the task.
  await page.evaluate(() => void (globalThis.localPhone!.position.settings = { latitude: 10, longitude: 20 }));
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await names.first().waitFor({ state: 'detached' });

  await expect.poll(async () => (await readNewFiles(space.url)).length, { timeout: 90_000 }).toBe(3);
  const files = await readNewFiles(space.url);
  expect(files.flatMap(({ latitude }) => latitude ?? [])).toEqual([55.7512, 55.7512]);
  const [created] = await space.requests('POST /nrs/task');
  const { id } = created!.body as { id: string };
  for (const { ancestry } of files) expect(ancestry).toContain(id);
});

test('a new task with its photo, and a comment, outlive a phone app that is killed while they are being written, and go when they are sent', async () => {
  const list = addressOf('project-remarks', projects.sectionB);
  const { page, space } = await openApp({ as: 'orlova', phone: true, at: `#/edit-task/task-id=${idOf('task 0')}` });
  const photo = page.getByRole('dialog').getByText(/\.jpg$/);
  const field = (name: string) => page.getByRole('textbox', { name, exact: true });
  const readDrafts = () =>
    page.evaluate(async () => {
      const { files } = globalThis.localPhone!;
      const drafts = JSON.parse(await files.readText(`${files.dataFolder}drafts.text`)) as { text: string }[];
      return drafts.map(({ text }) => text);
    });
  const openNewTask = async () => {
    await goTo(page, list);
    await page.getByText('Промочка с кровли, квартира 48').waitFor();
    await rest(page);
    await tap(page.locator('.page-project-remarks .big-blue-btn'));
  };
  await awaitSync(page);
  await openTaskTab(page, 'Comments');
  await field('Write a comment').fill('Done by Friday');
  await openNewTask();
  await field('Name').fill('No railing');
  await field('Description').fill('Third floor');
  await tap(page.getByText('Upload file'));
  await page.getByRole('menuitem', { name: 'Take a photo', exact: true }).click();
  await photo.waitFor();
  await expect
    .poll(readDrafts)
    .toEqual(['Done by Friday', expect.stringMatching(/No railing.*Third floor.*\.jpg.*55\.7512/)]);
  await page.evaluate(() => globalThis.localPhone!.kill());
  await page.reload();
  await awaitSync(page);

  // The user has walked on.
  await page.evaluate(() => void (globalThis.localPhone!.position.settings = { latitude: 10, longitude: 20 }));
  await openNewTask();
  await expect.poll(() => field('Description').inputValue()).toBe('Third floor');
  await photo.waitFor();
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await expect.poll(readDrafts).toEqual(['Done by Friday']);
  await page.locator('.page-project-remarks').getByText('No railing').waitFor();
  await goTo(page, `#/edit-task/task-id=${idOf('task 0')}`);
  await openTaskTab(page, 'Comments');
  await expect.poll(() => field('Write a comment').inputValue()).toBe('Done by Friday');
  await field('Write a comment').press('Enter');
  await expect.poll(readDrafts).toEqual([]);
  const readPlaces = async () => (await readNewFiles(space.url)).map(({ latitude }) => latitude);
  await expect.poll(readPlaces, { timeout: 90_000 }).toEqual([55.7512]);
});

test('a new task that is being written returns when a phone’s browser has ended the page in the background', async () => {
  const list = addressOf('project-remarks', projects.sectionB);
  const { page } = await openApp({ as: 'orlova', width: 390, touch: true, at: list });
  const field = (name: string) => page.getByRole('textbox', { name, exact: true });
  const openNewTask = async () => {
    await page.getByText('Промочка с кровли, квартира 48').waitFor();
    await rest(page);
    await tap(page.locator('.page-project-remarks .big-blue-btn'));
  };
  // Like the end of the page, a reload hides it. That the browser asks before it makes no difference.
  page.on('dialog', (question) => question.accept());
  await openNewTask();
  await field('Name').fill('No railing');
  await page.reload();
  await openNewTask();
  await expect.poll(() => field('Name').inputValue()).toBe('No railing');
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await page.locator('.page-project-remarks').getByText('No railing').waitFor();
  await page.reload();
  await openNewTask();
  await field('Name').waitFor();
  await rest(page);
  expect(await field('Name').inputValue()).toBe('');
});
