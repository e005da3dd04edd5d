import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { roles, users } from '../../local/server/sample/people.ts';
import { projects } from '../../local/server/sample/places.ts';
import { categories } from '../../local/server/sample/references.ts';
import { openApp } from '../steps/journey.ts';
import { goTo, logIn } from '../steps/loginPage.ts';
import { holdBack, waitUntilQuiet } from '../steps/network.ts';
import { BETWEEN_TAPS_MS, rest, skipTime } from '../steps/olderPages.ts';
import { addressOf, notice } from '../steps/projectPages.ts';

const CRACK = idOf('task 0');
const FENCE = idOf('task 8');
const at = (id: string) => `#/edit-task/task-id=${id}`;

const SCREENS = [
  {
    screen: { locale: 'en', width: 1440 },
    ...{ code: 'Number', name: 'Name', description: 'Description', place: 'Location', remedy: 'Proposed remedy' },
    ...{ complete: 'Complete', verified: 'Verified', important: 'Important' },
    ...{ categories: 'Categories', select: 'Select categories', ready: 'Ready', remove: 'Delete' },
    ...{ owner: 'Responsible', contractor: 'Contractor', observers: 'Observers', chooseObservers: 'Select observers' },
    ...{ due: 'Due date', ordered: 'Order date', verifiedOn: 'Verified on' },
  },
  {
    screen: { locale: 'ru', width: 390, touch: true },
    ...{ code: 'Номер', name: 'Название', description: 'Описание', place: 'Местоположение' },
    ...{ remedy: 'Предложение по устранению', complete: 'Устранено', verified: 'Закрыто', important: 'Важное' },
    ...{ categories: 'Категории', select: 'Выбрать категории', ready: 'Готово', remove: 'Удалить' },
    ...{ owner: 'Ответственный', contractor: 'Исполнитель', observers: 'Наблюдатели' },
    ...{ chooseObservers: 'Выбрать наблюдателей' },
    ...{ due: 'Срок устранения', ordered: 'Дата предписания', verifiedOn: 'Дата закрытия' },
  },
] as const;

const field = (page: Page, label: string) => page.getByRole('textbox', { name: label, exact: true });
const group = (page: Page, label: string) => page.getByRole('group', { name: label, exact: true });

test.each(SCREENS)('each change of a task is one request, and a colleague sees it: $screen.locale', async (texts) => {
  const { page, space } = await openApp({ as: 'orlova', at: at(CRACK), ...texts.screen });
  const { page: other } = await openApp({ as: 'admin', at: at(CRACK), space, ...texts.screen });
  await field(other, texts.name).waitFor();
  // A list is sent with a test that it is still as it was read.
  const sent = async () =>
    (await space.requests('PATCH /nrs/task')).map(({ body }) =>
      (body as { patch: { op: string }[] }).patch.filter(({ op }) => op !== 'test'),
    );
  const expectPatch = async (...operations: object[]) => {
    await expect.poll(async () => (await sent()).at(-1)).toMatchObject(operations);
    await expect.poll(async () => (await sent()).length).toBe(++count);
  };
  let count = 0;

  const written = [
    [texts.code, 'А-17', 'code'],
    [texts.name, 'Трещина & скол <i>', 'title'],
    [texts.description, 'Две\nстроки', 'description'],
    [texts.place, 'Холл, 1 этаж', 'location'],
    [texts.remedy, 'Расшить и армировать', 'proposal'],
  ] as const;
  for (const [label, text, name] of written) {
    await field(page, label).fill(text);
    await field(page, label).blur();
    await expectPatch({ path: `/${name}`, value: text });
    await expect.poll(() => field(other, label).inputValue()).toBe(text);
  }

  // A field that is left as it was sends nothing.
  await field(page, texts.name).focus();
  await field(page, texts.description).focus();
  await field(page, texts.description).fill('x');
  await field(page, texts.description).fill('Две\nстроки');
  await field(page, texts.description).blur();

  const { plaster, concrete, safety } = categories;
  const chosen = group(page, texts.categories);
  await chosen.getByRole('button', { name: texts.select }).click();
  await rest(page);
  const picker = page.getByRole('dialog').last();
  for (const { name } of [concrete, safety]) await picker.getByRole('checkbox', { name: name as string }).click();
  await picker.getByRole('button', { name: texts.ready }).click();
  await expectPatch({ path: '/categoryIds', value: [plaster.id, concrete.id, safety.id] });
  // The second removal comes before the event of the first.
  for (const { name } of [plaster, safety]) {
    await skipTime(page, BETWEEN_TAPS_MS);
    await chosen.getByRole('button', { name: `${texts.remove}: ${name as string}` }).click();
  }
  count++;
  await expectPatch({ path: '/categoryIds', value: [concrete.id] });
  await expect
    .poll(() => group(other, texts.categories).getByRole('listitem').allTextContents())
    .toEqual([concrete.name]);

  const [, manager, , inspector] = users.map(({ id }) => id);
  await group(page, texts.owner).getByRole('button').first().click();
  await picker.getByText('Clarke').click();
  await expectPatch({ path: '/owner', value: inspector });
  await group(other, texts.owner).getByText('Clarke').waitFor();
  await group(page, texts.contractor).getByRole('button').first().click();
  await picker.getByText('Clarke').click();
  await expectPatch({ path: '/assignUsers', value: [inspector] });
  await group(other, texts.contractor).getByText('Clarke').waitFor();
  await group(page, texts.observers).getByRole('button', { name: texts.chooseObservers }).click();
  await picker.getByText('Clarke').click();
  await picker.getByRole('button', { name: texts.ready }).click();
  await expectPatch({ path: '/mailingList', value: [manager, inspector] });
  await group(other, texts.observers).getByText('Clarke').waitFor();

  await field(page, texts.ordered).fill('20.10.2031');
  await field(page, texts.ordered).blur();
  await expectPatch({ path: '/reportDate' });
  await expect.poll(() => field(other, texts.ordered).inputValue()).toBe('20.10.2031');
  await field(page, texts.due).fill('05.11.2031');
  await field(page, texts.due).blur();
  await expectPatch({ path: '/dueDate', value: new Date(2031, 10, 5, 23, 59, 59, 999).getTime() });
  await expect.poll(() => field(other, texts.due).inputValue()).toBe('05.11.2031');

  await page.getByRole('button', { name: texts.important }).click();
  await expectPatch({ path: '/important', value: false });
  await expect
    .poll(() => other.getByRole('button', { name: texts.important }).getAttribute('aria-pressed'))
    .toBe('false');

  await page.getByRole('button', { name: texts.verified }).click();
  await expectPatch({ path: '/state', value: 'verified' }, { path: '/completeDate' });
  await expect
    .poll(() => other.getByRole('button', { name: texts.verified }).getAttribute('aria-pressed'))
    .toBe('true');
  await expect.poll(() => field(other, texts.verifiedOn).inputValue()).toMatch(/^\d\d\.\d\d\.\d{4}$/);
  await waitUntilQuiet(page);
  await expect.poll(async () => (await sent()).length).toBe(count);
});

test('quick removals and additions all count, a colleague’s stay, and so do people who cannot be shown', async () => {
  const { page, space } = await openApp({ as: 'petrov', at: addressOf('project-remarks', projects.sectionA) });
  const contractor = await connect(space.url, 'petrov');
  const manager = await connect(space.url, 'admin');
  const id = idOf('quick changes');
  const hidden = idOf('somebody');
  const [, orlova, , clarke] = users.map((user) => user.id);
  const { plaster, concrete, safety, floors } = categories;
  const [, { id: roleId, policy }] = roles;
  await manager.send('POST', '/nrs/permission', { roleId, policy: [...(policy as string[]), 'task:assignUser'] });
  const ancestry = `${projects.sectionA.ancestry}/${projects.sectionA.id}:PROJECT`;
  const people = { mailingList: [orlova, hidden, clarke], assignUsers: [clarke, hidden] };
  await contractor.send('POST', '/nrs/task', {
    id,
    ancestry,
    title: 'Audit',
    ...people,
    categoryIds: [plaster.id, safety.id],
  });
  await goTo(page, at(id));
  const rows = (label: string) => group(page, label).getByRole('listitem');
  async function remove(label: string, name: string): Promise<void> {
    await skipTime(page, BETWEEN_TAPS_MS);
    await group(page, label)
      .getByRole('button', { name: `Delete: ${name}` })
      .click();
  }
  await rows('Observers').nth(1).waitFor();
  await waitUntilQuiet(page);

  const names = await holdBack(page, /\/nrs\/(category|user)\b/);
  await remove('Observers', 'Марина Орлова');
  await remove('Observers', 'James Clarke');
  await remove('Categories', plaster.name as string);
  await remove('Contractor', 'James Clarke');
  await expect.poll(() => names.count).toBeGreaterThan(0);
  names.release();

  const picker = page.getByRole('dialog').last();
  await group(page, 'Categories').getByRole('button', { name: 'Select categories' }).click();
  await picker.getByRole('checkbox', { name: concrete.name as string }).click();
  // The server keeps the list that arrives last: a removal under way could undo the colleague's change.
  const readTask = async () => (await manager.read(`/task?ids=${id}`))[0];
  await expect.poll(readTask).toMatchObject({ categoryIds: [safety.id], assignUsers: [hidden] });
  const patch = [{ op: 'add', path: '/categoryIds', value: [safety.id, floors.id] }];
  await manager.send('PATCH', '/nrs/task', { ids: [id], patch });
  await page.getByText(floors.name as string).waitFor({ state: 'attached' });
  await picker.getByRole('button', { name: 'Ready' }).click();
  await group(page, 'Observers').getByRole('button', { name: 'Select observers' }).click();
  await picker.getByText('Clarke').click();
  await picker.getByRole('button', { name: 'Ready' }).click();

  const expected = { mailingList: [hidden, clarke], assignUsers: [hidden] };
  await expect.poll(readTask).toMatchObject({ ...expected, categoryIds: [safety.id, floors.id, concrete.id] });
  await expect.poll(() => rows('Observers').count()).toBe(1);
  await expect.poll(() => rows('Categories').count()).toBe(3);
});

test('what a user types stays while colleagues change the task, and closing by Escape saves it', async () => {
  const TYPED = 'Трещина раскрылась, нужен повторный осмотр с инженером технадзора. ';
  const { page, space } = await openApp({ as: 'orlova', at: at(CRACK) });
  const colleague = await connect(space.url, 'admin');
  await field(page, 'Description').fill('');
  let isTyping = true;
  const change = async () => {
    for (let turn = 0; isTyping; turn++) {
      const patch = ['title', 'description'].map((name) => ({
        op: 'add',
        path: `/${name}`,
        value: `${name} ${turn}`,
      }));
      await colleague.send('PATCH', '/nrs/task', { ids: [CRACK], patch });
      await new Promise((resolve) => setTimeout(resolve, 100));
    }
  };
  const changing = change();
  await field(page, 'Description').pressSequentially(TYPED, { delay: 150 });
  await expect.poll(() => field(page, 'Name').inputValue()).toMatch(/^title \d\d/);
  await expect.poll(() => field(page, 'Description').inputValue()).toBe(TYPED);
  isTyping = false;
  await changing;

  await page.keyboard.press('Escape');
  await field(page, 'Description').waitFor({ state: 'detached' });
  await expect
    .poll(async () => (await space.requests('PATCH /nrs/task')).at(-1)!.body)
    .toEqual({ ids: [CRACK], patch: [{ op: 'replace', path: '/description', value: TYPED }] });

  // What the server refuses after the dialog has closed can still be copied.
  await goTo(page, at(CRACK));
  await field(page, 'Location').fill('Холл, 1 этаж');
  await space.setFaults({ match: 'PATCH /nrs/task', nth: 1, refuse: 129 });
  await page.keyboard.press('Escape');
  // One such notice is shown at a time.
  await notice(page, 'Yours has replaced it').getByRole('button').click();
  await notice(page, 'Холл, 1 этаж').waitFor();
});

test('by keyboard: Escape closes the upper dialog only, and the focus returns to what has opened it', async () => {
  const { page } = await openApp({ as: 'clarke', at: addressOf('project-remarks', projects.sectionA), width: 1440 });
  const expectFocus = (target: Locator) =>
    expect.poll(() => target.evaluate((element) => element === document.activeElement)).toBe(true);
  const task = page.getByRole('button', { name: 'Трещина в штукатурке' });
  await task.press('Enter');
  await page.locator('#task-state-radio-buttons').waitFor();
  await page.keyboard.press('Tab');
  await expectFocus(page.getByRole('tab', { name: 'Main' }));

  const opener = page.getByRole('button', { name: 'Select categories' });
  await opener.press('Enter');
  await expectFocus(page.getByRole('dialog').last().getByRole('searchbox'));
  await page.keyboard.press('Escape');
  await expectFocus(opener);
  await page.keyboard.press('Escape');
  await expectFocus(task);
});

test('a refused change shows the former value again, and nonsense is not sent', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: at(CRACK) });
  const click = (button: string) => page.getByRole('button', { name: button, exact: true }).click();
  const type = async (label: string, text: string) => {
    await field(page, label).fill(text);
    await field(page, label).blur();
  };
  const remove = (label: string) =>
    group(page, label)
      .getByRole('button', { name: /^Delete/ })
      .click();
  const readDialog = () =>
    page.getByRole('dialog').evaluate((dialog) => {
      const fields = [...dialog.querySelectorAll<HTMLInputElement>('input, textarea')].map(({ value }) => value);
      const pressed = [...dialog.querySelectorAll('[aria-pressed=true]')].map(({ textContent }) => textContent);
      return [dialog.textContent, ...fields, ...pressed];
    });
  await group(page, 'Observers').getByText('Орлова').waitFor();
  await waitUntilQuiet(page);
  const former = await readDialog();
  const changes = [
    ...['Number', 'Name', 'Description', 'Location', 'Proposed remedy'].map((label) => () => type(label, 'Другое')),
    ...['Due date', 'Order date'].map((label) => () => type(label, '05.11.2031')),
    ...['Complete', 'Important'].map((button) => () => click(button)),
    ...['Template', 'Categories', 'Contractor', 'Observers'].map((label) => () => remove(label)),
    () => remove('Plan').then(() => click('OK')),
  ];
  for (const change of changes) {
    await space.setFaults({ match: 'PATCH /nrs/task', refuse: 129 });
    await change();
    const refusal = notice(page, /Failed to change issue|Not saved/);
    await refusal.waitFor();
    await space.clearFaults();
    await refusal.locator('button').dispatchEvent('click');
    await refusal.waitFor({ state: 'detached' });
    await expect.poll(readDialog).toEqual(former);
  }

  const { length } = await space.requests('PATCH /nrs/task');
  await field(page, 'Number').fill('  ');
  await field(page, 'Number').blur();
  await notice(page, 'The number cannot be empty').waitFor();
  await expect.poll(() => field(page, 'Number').inputValue()).toBe('1');
  for (const day of ['99.99.2024', '1.1', '']) {
    await field(page, 'Due date').fill(day);
    await field(page, 'Due date').blur();
  }
  await waitUntilQuiet(page);
  await expect.poll(async () => (await space.requests('PATCH /nrs/task')).length).toBe(length);
  await expect.poll(() => field(page, 'Due date').inputValue()).toMatch(/^\d\d\.\d\d\.\d{4}$/);
});

test('an archived task closes its dialog everywhere, and so does an unknown one', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: at(FENCE) });
  const { page: other } = await openApp({ as: 'admin', at: at(FENCE), space });
  const question = page.getByRole('dialog').filter({ hasText: 'want to archive the issue?' });
  const archive = async (answer: string) => {
    await page.getByRole('button', { name: 'Archive' }).click();
    await question.getByRole('button', { name: answer }).click();
    await question.waitFor({ state: 'detached' });
  };
  await field(other, 'Name').waitFor();
  await archive('Cancel');
  await space.setFaults({ match: 'POST /rs/commands', nth: 1, refuse: 129 });
  await archive('Archive');
  await notice(page, 'The user has no access').waitFor();
  await expect.poll(() => field(other, 'Name').isVisible()).toBe(true);

  await goTo(page, at(FENCE));
  await archive('Archive');
  await notice(other, 'Issue has been removed').waitFor();
  await other.getByRole('dialog').waitFor({ state: 'detached' });
  await goTo(page, at('0123456789abcdef01234567'));
  await notice(page, 'Issue has been removed').waitFor();
});

test('an organisation keeps its people in a task until the fields that it requires are filled in', async () => {
  const BARE = idOf('task 10');
  const { page, space } = await openApp({ phone: true });
  await page.getByLabel('URL-address').fill(`${space.url}/org/strict`);
  await rest(page);
  await page.getByRole('button', { name: 'Continue' }).click();
  await logIn(page, 'clarke');
  await page.getByText('ЖК «Речной»').waitFor();
  await goTo(page, at(BARE));
  await field(page, 'Name').waitFor();

  await field(page, 'Name').press('Escape');
  for (const missing of ['Choose a category', 'Choose a contractor', 'Set a due date'])
    await notice(page, missing).waitFor();
  await field(page, 'Due date').fill('05.11.2031');
  await page.keyboard.press('Escape');
  await expect.poll(() => page.getByRole('dialog').isVisible()).toBe(true);

  // Whoever leaves by the address is led back, perhaps before the other page has its tasks.
  await goTo(page, addressOf('project-remarks', projects.sectionB));
  await expect.poll(() => page.url()).toContain(at(BARE));
  await field(page, 'Name').waitFor();

  await group(page, 'Categories').getByRole('button').click();
  await page.getByRole('checkbox', { name: 'Охрана труда' }).click();
  await page.getByRole('button', { name: 'Ready' }).click();
  await group(page, 'Contractor').getByRole('button').click();
  await page.getByRole('dialog').last().getByText('Игорь Петров').click();
  await group(page, 'Contractor').getByText('Игорь Петров').waitFor();
  await page.keyboard.press('Escape');
  await expect.poll(() => page.url()).toContain('project-remarks');
});

test('a right that is taken away disables its fields at once, and with the archive shown all are off', async () => {
  const { page, space } = await openApp({ as: 'clarke', at: at(CRACK) });
  const isDisabled = (name: string) => expect.poll(() => field(page, name).isDisabled());
  await isDisabled('Name').toBe(false);
  const [, , { id: roleId, policy }] = roles;
  const others = (policy as string[]).filter((each) => each !== 'task:update');
  await (await connect(space.url, 'admin')).send('POST', '/nrs/permission', { roleId, policy: others });
  await isDisabled('Name').toBe(true);
  // The state has rights of its own.
  await expect.poll(() => page.getByRole('button', { name: 'Complete' }).isEnabled()).toBe(true);

  const { page: archive } = await openApp({ as: 'admin', at: at(CRACK), stored: { 'store-mode': 'restoreMode' } });
  await field(archive, 'Name').waitFor();
  const free = archive
    .getByRole('dialog')
    .locator('button:enabled, input:enabled, textarea:enabled:not([aria-hidden])');
  const names = await free.evaluateAll((controls) => controls.map((each) => each.ariaLabel ?? each.textContent));
  expect(names).toEqual(['Main', 'Files', 'Documents', 'History', 'Comments', 'Favorites', 'Close']);
});

test('only the task that was opened last shows, and edits reach it', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: addressOf('project-remarks', projects.sectionA) });
  const [first, second] = ['Трещина в штукатурке у лифтового холла', 'Ограждение лестничного марша не закреплено'];
  await page.getByText(first).waitFor();
  await waitUntilQuiet(page);
  const held = await holdBack(page, new RegExp(`/nrs/.*${CRACK}`));
  await page.getByText(first).click();
  await expect.poll(() => held.count).toBeGreaterThan(0);
  await page.keyboard.press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await page.getByText(second).click();
  await expect.poll(() => field(page, 'Name').inputValue()).toBe(second);
  held.release();
  await waitUntilQuiet(page);
  await expect.poll(() => field(page, 'Name').inputValue()).toBe(second);
  await field(page, 'Location').fill('Лестница Л-2');
  await field(page, 'Location').blur();
  await expect.poll(async () => (await space.requests('PATCH /nrs/task')).at(-1)?.body).toMatchObject({ ids: [FENCE] });

  // A link to the task that is open already replaces the page below, which then holds nothing else.
  await goTo(page, at(FENCE));
  await page.locator('.page-edit-task').waitFor({ state: 'attached' });
  await waitUntilQuiet(page);
  await page.getByRole('button', { name: 'Close' }).click();
  await expect.poll(() => page.url()).toContain('project-remarks');

  // An address that opens no page replaces it as well, and closes the dialog.
  await goTo(page, at(FENCE));
  await field(page, 'Name').waitFor();
  await goTo(page, '#/no-such-page');
  await page.locator('.page-dashboard-projects .project-row').first().waitFor();
});

test('a task is pinned to a plan and comes back to its dialog, which also survives a look at the plan', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: addressOf('project-remarks', projects.sectionA) });
  const colleague = await connect(space.url, 'admin');
  const plan = group(page, 'Plan');
  await page.getByText('Ограждение лестничного марша').click();
  const star = page.getByRole('button', { name: 'Favorites' }).last();
  const expectStar = (isOn: boolean) => expect.poll(() => star.getAttribute('aria-pressed')).toBe(String(isOn));
  await star.click();
  await expectStar(true);
  await plan.getByRole('button').click();
  const picker = page.getByRole('dialog').last();
  await picker.getByText('АР — архитектурные решения').click();
  await picker.getByText('План 1 этажа').click();
  await notice(page, 'Select location').waitFor();
  await page.mouse.click(640, 420);
  await page.getByRole('button', { name: 'OK' }).click();
  await plan.getByText('План 1 этажа').waitFor();

  // The mark has moved with the task.
  await waitUntilQuiet(page);
  await expectStar(true);
  await star.click();
  await waitUntilQuiet(page);
  const owner = await connect(space.url, 'orlova');
  expect(JSON.stringify(await owner.read('/favorite?entityType=task'))).not.toContain(FENCE);

  // Both the user's last change and his colleague's reach the dialog while it is hidden.
  const held = await holdBack(page, /\/nrs\/task$/);
  await page.getByRole('button', { name: 'Complete' }).click();
  await plan.getByText('План 1 этажа').click();
  await expect.poll(() => page.url()).toContain(`task-id=${FENCE}`);
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  held.release();
  await waitUntilQuiet(page);
  const verified = { op: 'replace', path: '/state', value: 'verified' };
  await colleague.send('PATCH', '/nrs/task', { ids: [FENCE], patch: [verified] });
  await page.goBack();
  await expect.poll(() => page.getByRole('button', { name: 'Verified' }).getAttribute('aria-pressed')).toBe('true');
  await plan.getByText('План 1 этажа').click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await goTo(page, at(FENCE));
  await plan.getByText('План 1 этажа').waitFor();
  await plan.getByRole('button', { name: /^Delete/ }).click();
  await page.getByRole('button', { name: 'OK' }).click();
  await plan.getByRole('button', { name: 'Select a plan' }).waitFor();
});
