import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { Colleague, instanceId, listOf, row, saveButton } from './formPages.ts';
import { openApp, type Space } from './journey.ts';
import { interceptEvents } from './network.ts';

const WELDING = 'Welding of cable tray brackets';
const ID = instanceId('permit-to-work', 0);

const field = (page: Page, name: string) => page.getByRole('textbox', { name });

async function open(page: Page, title = WELDING): Promise<void> {
  await row(page, title).click();
  await field(page, 'Remarks').waitFor();
}

const patches = async (space: Space) =>
  (await space.requests('PATCH /platform/form-instances')).map(({ body }) =>
    (body as { patch: { path: string }[] }).patch.map(({ path }) => path).join(),
  );

test('two people fill in one form: each sees the save of the other, and keeps his own typing', async () => {
  const at = listOf('permit-to-work');
  const { page, space } = await openApp({ as: 'clarke', at, width: 1440 });
  const { page: other } = await openApp({ as: 'admin', at, space, width: 1440 });
  const events = await interceptEvents(page);
  await open(page);
  await open(other);

  await field(page, 'Remarks').fill('Extinguisher checked');
  await field(other, 'Number of workers').fill('7');
  await saveButton(other).click();
  await expect.poll(() => field(page, 'Number of workers').inputValue()).toBe('7');
  expect(await field(page, 'Remarks').inputValue()).toBe('Extinguisher checked');

  await page.getByRole('tab', { name: 'Information' }).click();
  await page.getByRole('dialog').getByText('James Clarke').waitFor();
  await saveButton(page).click();
  await expect.poll(() => field(other, 'Remarks').inputValue()).toBe('Extinguisher checked');
  expect(await patches(space)).toEqual(['/data/crewSize', '/data/remarks']);
  await saveButton(page).waitFor({ state: 'detached' });

  // The server has the last value, although the page hears of none of these saves.
  events.hold();
  for (const remarks of ['Extinguisher missing', 'Extinguisher checked']) {
    await field(page, 'Remarks').fill(remarks);
    await saveButton(page).getByText('Save changes').or(saveButton(page)).first().click();
    await expect.poll(async () => (await new Colleague(space, 'admin').read(ID)).data.remarks).toBe(remarks);
  }
  events.release();
  await saveButton(page).waitFor({ state: 'detached' });

  await field(page, 'Remarks').fill('Never mind');
  const dialog = page.getByRole('dialog').filter({ has: field(page, 'Remarks') });
  await dialog.locator('[data-ui-test=closeButton]').click();
  await page.locator('[data-ui-test=cancelButton]').click();
  expect(await field(page, 'Remarks').inputValue()).toBe('Never mind');
  await dialog.locator('[data-ui-test=closeButton]').click();
  await page.locator('[data-ui-test=resetButton]').click();
  await field(page, 'Remarks').waitFor({ state: 'detached' });
  await open(page);
  expect(await field(page, 'Remarks').inputValue()).toBe('Extinguisher checked');
});
