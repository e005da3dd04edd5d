import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { idOf } from '../../local/server/sample/idOf.ts';
import { Colleague, instanceId, listOf, pressSave, row, saveButton } from '../steps/formPages.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp, type Space } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { holdAnswer, holdBack, interceptEvents } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { notice } from '../steps/projectPages.ts';

const WELDING = 'Welding of cable tray brackets';
const ID = instanceId('permit-to-work', 0);

const field = (page: Page, name: string) => page.getByLabel(name);

async function open(page: Page, title = WELDING): Promise<void> {
  await row(page, title).click();
  await field(page, 'Remarks').waitFor();
}

const patches = async (space: Space) =>
  (await space.requests('PATCH /platform/form-instances')).map(({ body }) =>
    (body as { patch: { path: string }[] }).patch.flatMap(({ path }) => (path === '/updatedDate' ? [] : path)).join(),
  );

test('two people fill in one form: each sees the save of the other, and keeps his own typing', async () => {
  const at = listOf('permit-to-work');
  const { page, space } = await openApp({ as: 'clarke', at, width: 1440 });
  const { page: other } = await openApp({ as: 'admin', at, space, width: 1440 });
  const server = new Colleague(space, 'admin');
  const events = await interceptEvents(page);
  await open(page);
  await open(other);
  // Paper cannot be scrolled.
  await other.emulateMedia({ media: 'print' });
  const remarks = field(other, 'Remarks');
  await remarks.evaluate((text: HTMLTextAreaElement) => (text.value = 'Checked\n'.repeat(9)));
  for (const part of [remarks, other.locator('.dialog-splitter-content').filter({ has: remarks })]) {
    await expect.poll(() => part.evaluate((element) => element.scrollHeight - element.clientHeight)).toBe(0);
  }
  expect(await row(other, WELDING).isVisible()).toBe(false);
  await remarks.evaluate((text: HTMLTextAreaElement) => (text.value = ''));
  await other.emulateMedia({ media: null });

  await field(page, 'Remarks').fill('Extinguisher checked');
  await field(other, 'Number of workers').fill('7');
  await pressSave(other);
  await expect.poll(() => field(page, 'Number of workers').inputValue()).toBe('7');
  await expect.poll(() => field(page, 'Remarks').inputValue()).toBe('Extinguisher checked');

  await page.getByRole('tab', { name: 'Information' }).click();
  await page.getByRole('dialog').getByText('James Clarke').waitFor();
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);
  await pressSave(page);
  await expect.poll(() => field(other, 'Remarks').inputValue()).toBe('Extinguisher checked');
  await expect.poll(() => patches(space)).toEqual(['/data/crewSize', '/data/remarks']);
  await saveButton(page).waitFor({ state: 'detached' });

  // An answer whose option has been removed keeps nobody from saving the rest.
  await server.change('/form-instances', ID, { path: '/data/kind', value: 'lifting' });
  await expect.poll(() => field(page, 'Kind of work').textContent()).toBe('lifting');
  // The server has the last value, although the page hears of none of these saves.
  events.hold();
  for (const remarks of ['Extinguisher missing', 'Extinguisher checked']) {
    await field(page, 'Remarks').fill(remarks);
    await pressSave(page);
    await expect.poll(async () => (await server.read(ID)).data.remarks).toBe(remarks);
  }
  // The late news of his own saves does not bring back what he has emptied since.
  await field(page, 'Number of workers').fill('');
  const reread = page.waitForResponse(/form-instances\?ids/);
  events.release();
  await reread;
  await pressSave(page);
  await expect.poll(async () => (await server.read(ID)).data).not.toHaveProperty('crewSize');
  await saveButton(page).waitFor({ state: 'detached' });

  await field(page, 'Remarks').fill('Never mind');
  const dialog = page.getByRole('dialog').filter({ has: field(page, 'Remarks') });
  await dialog.locator('[data-ui-test=closeButton]').click();
  await page.locator('[data-ui-test=cancelButton]').click();
  await expect.poll(() => field(page, 'Remarks').inputValue()).toBe('Never mind');
  await dialog.locator('[data-ui-test=closeButton]').click();
  await page.locator('[data-ui-test=resetButton]').click();
  await field(page, 'Remarks').waitFor({ state: 'detached' });

  // A browser is not told later what it has missed.
  events.hold();
  await server.change('/form-instances', ID, { path: '/data/remarks', value: 'Seen by the foreman' });
  await open(page);
  await expect.poll(() => field(page, 'Remarks').inputValue()).toBe('Seen by the foreman');
  events.release();
  await page.keyboard.press('Escape');
  await field(page, 'Remarks').waitFor({ state: 'detached' });

  // The answer is older than a change of which the page hears before.
  const answer = await holdAnswer(page, /form-instances\?ids/);
  await row(page, WELDING).click();
  await expect.poll(() => answer.count).toBe(1);
  await server.change('/form-instances', ID, { path: '/data/remarks', value: 'Second extinguisher brought' });
  await expect.poll(() => field(other, 'Remarks').inputValue()).toBe('Second extinguisher brought');
  answer.release();
  await expect.poll(() => field(page, 'Remarks').inputValue({ timeout: 1000 })).toBe('Second extinguisher brought');
  await page.keyboard.press('Escape');

  await row(page, WELDING).click({ button: 'right' });
  await page.locator('[data-ui-test=deleteButton]').click();
  await page.locator('[data-ui-test=applyDelete]').click();
  await notice(other, /The form has been deleted|Форма удалена/).waitFor();
  await field(other, 'Remarks').waitFor({ state: 'detached' });
});

test('what the server decides about a form holds at once, and a broken rule says so when it is needed', async () => {
  const { page, space } = await openApp({ as: 'clarke', at: listOf('permit-to-work'), width: 1440 });
  const server = new Colleague(space, 'admin');
  const plus = page.locator('[data-ui-test=addFormInstance]');
  const setHook = (type: string, text: string) => server.setHook('permit-to-work', type, text);
  await row(page, WELDING).waitFor();
  await expect.poll(() => plus.isEnabled()).toBe(true);

  await server.change('/forms', idOf('form permit-to-work'), { path: '/title', value: 'Permit <b>2</b>' });
  await page.getByText('Permit <b>2</b>').waitFor();
  await server.addHook('permit-to-work', 'canCreate', `({ user }) => user.position !== 'Building inspector'`);
  await server.addHook('permit-to-work', 'canDelete', '({ item }) => item.data.crewSize > 2');
  await expect.poll(() => plus.isDisabled()).toBe(true);
  const canDelete = async (title: string) => {
    await row(page, title).click({ button: 'right' });
    const entry = page.locator('[data-ui-test=deleteButton]');
    const isOffered = await entry.isEnabled();
    await page.keyboard.press('Escape');
    await entry.waitFor({ state: 'detached' });
    return isOffered;
  };
  await expect.poll(async () => [await canDelete(WELDING), await canDelete('Glazing')]).toEqual([false, true]);

  await row(page, 'Glazing').click({ button: 'right' });
  await page.locator('[data-ui-test=deleteButton]').click();
  await page.locator('[data-ui-test=applyDelete]').click();
  await row(page, 'Glazing').waitFor({ state: 'detached' });

  // The rules are late after a reload, but the form waits for them.
  const hooks = await holdBack(page, /platform\/hooks/);
  await page.reload();
  await expect.poll(() => hooks.count).toBeGreaterThan(0);
  hooks.release();
  await open(page);
  await field(page, 'Valid until').fill('01.01.2020 08:00');
  await field(page, 'Valid until').blur();
  await pressSave(page);
  await notice(page, 'The permit ends before it begins.').waitFor();
  await space.setFaults({ match: 'PATCH /platform/form-instances', nth: 1, refuse: 500 });
  await field(page, 'Valid until').fill('01.01.2032 08:00');
  await field(page, 'Valid until').blur();
  await pressSave(page);
  await page.getByRole('alert').filter({ hasNotText: 'ends before' }).waitFor();
  await expect.poll(() => field(page, 'Valid until').inputValue()).toBe('01.01.2032 08:00');
  // Who closes a form that is being saved is not asked about his changes.
  await space.setFaults({ match: 'PATCH /platform/form-instances', nth: 1, delay: 1000 });
  await pressSave(page);
  await page.keyboard.press('Escape');
  await field(page, 'Valid until').waitFor({ state: 'detached' });

  await setHook('onChange', '() => { for (;;); }');
  await setHook('canSave', '() => { throw new Error("No rule today"); }');
  await open(page);
  await field(page, 'Remarks').fill('A');
  await pressSave(page);
  await notice(page, 'No rule today').waitFor();
  await setHook('canSave', 'not an expression');
  await page.reload();
  await open(page);
  await field(page, 'Remarks').fill('B');
  await pressSave(page);
  await page.getByRole('alert').filter({ hasText: 'expecting' }).waitFor();
});

test('a new form is created once, however often the user presses, and waits for what cannot be read', async () => {
  const { page, space } = await openApp({ as: 'clarke', width: 1440 });
  const created = () => space.requests('POST /platform/form-instances');
  await page.locator('.project-row').first().waitFor();
  await rest(page);
  await tap(page.locator('.menu-action:visible'));
  await space.setFaults({ match: 'GET /platform/forms/search', nth: 1, refuse: 500 });
  await page.getByRole('dialog').getByText('Forms').click();
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByText('Permit to work').click();
  await row(page, WELDING).waitFor();
  expect(await findSerious(page, '.page-formInstance-instances')).toEqual([]);

  await space.setFaults({ match: 'GET /nrs/user', refuse: 500 });
  await page.locator('[data-ui-test=addFormInstance]').click();
  const dialog = page.getByRole('dialog', { name: 'Permit to work' });
  await dialog.getByText('Loading error').waitFor();
  const save = dialog.locator('[data-ui-test=applyCreateButton]');
  await expect.poll(() => save.count()).toBe(0);
  await space.clearFaults();
  let lostPings = 0;
  page.on('requestfailed', (request) => void (lostPings += Number(request.url().endsWith('/ping/user'))));
  await page.context().setOffline(true);
  await expect.poll(() => lostPings).toBeGreaterThan(1);
  await page.context().setOffline(false);

  await field(page, 'Work to be done').fill('Drilling, axis 4');
  await field(page, 'Valid from').fill('01.12.2031 08:00');
  await dialog.getByLabel('Kind of work').click();
  await page.getByRole('option', { name: 'Work at height' }).click();
  await dialog.getByRole('group', { name: 'Supervisor' }).getByRole('button').first().click();
  await page.getByRole('dialog').last().getByText('James Clarke').click();
  await space.setFaults({ match: 'POST /platform/form-instances', nth: 1, refuse: 500 });
  await save.click();
  await page.getByRole('alert').first().waitFor();
  await expect.poll(() => field(page, 'Work to be done').inputValue()).toBe('Drilling, axis 4');
  await space.clearFaults();
  await save.dblclick();
  await row(page, 'Drilling, axis 4').waitFor();
  await expect.poll(() => created()).toHaveLength(1);

  await goTo(page, '#/formInstance-instances');
  await row(page, WELDING).waitFor();
  await page.reload();
  await page.getByText('Nothing has been filled in yet').waitFor();
  await expect
    .poll(async () =>
      (await space.requests('GET /platform/form-instances/search')).every(({ query }) => query['formId.eq']),
    )
    .toBe(true);
});
