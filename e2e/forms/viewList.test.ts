import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp, Space } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { waitUntilQuiet } from '../steps/network.ts';
import { rest } from '../steps/olderPages.ts';
import { notice } from '../steps/projectPages.ts';

const REMARKS = `#/view/view-id=${idOf('view remarks')}`;
const INSTANCES = '/platform/form-instances';

const remark = (number: number) => idOf(`remark ${number - 1}`);
const row = (page: Page, number: number): Locator => page.locator(`#item-${remark(number)}`);
const rows = (page: Page): Locator => page.locator('[data-ui-test=viewItem]');
const title = (page: Page, number: number): Locator => row(page, number).getByRole('button').first();
const ticked = (page: Page): Locator => rows(page).filter({ has: page.locator('input:checked') });
const idsOf = (list: Locator) => list.evaluateAll((elements) => elements.map(({ id }) => id));
const selection = (page: Page) => idsOf(ticked(page));
/** Scrolls what is under the mouse. */
const scrollUntil = (page: Page, target: Locator, ...steps: number[]) =>
  expect
    .poll(async () => {
      for (const step of steps) await page.mouse.wheel(0, step);
      return target.isVisible();
    })
    .toBe(true);
const toRowIds = (...numbers: number[]) => numbers.map((number) => `item-${remark(number)}`);

test('a list of a hundred remarks keeps every item while others change it, and acts on a selection', async () => {
  const { page, space } = await openApp({ as: 'admin', at: REMARKS, width: 1440 });
  const colleague = await connect(space.url, 'orlova');
  await row(page, 100).waitFor();
  await rest(page);
  expect(await findSerious(page, '.view')).toEqual([]);

  // Between the second and the third page, the items below move.
  await page.mouse.move(700, 400);
  await scrollUntil(page, row(page, 50), 600);
  const created = {
    id: idOf('new remark'),
    formId: idOf('form remark'),
    title: 'Новое',
    createdDate: Date.now(),
    data: {},
  };
  await colleague.send('POST', INSTANCES, created);
  await colleague.send('DELETE', INSTANCES, [remark(90)]);
  await page.locator(`#item-${created.id}`).waitFor({ state: 'attached' });
  await scrollUntil(page, row(page, 1), 600);
  const others = Array.from({ length: 100 }, (_, index) => 100 - index).filter((number) => number !== 90);
  await expect.poll(() => idsOf(rows(page))).toEqual([`item-${created.id}`, ...toRowIds(...others)]);

  await title(page, 99).click({ modifiers: ['Shift'] });
  await title(page, 96).click({ modifiers: ['Shift'] });
  await expect.poll(() => selection(page)).toEqual(toRowIds(99, 98, 97, 96));
  await title(page, 96).click({ modifiers: ['ControlOrMeta'] });
  await expect.poll(() => selection(page)).toEqual(toRowIds(99, 98, 97));

  // The arrows and the pointer both move the focus, whose item shows all of its fields.
  await page.keyboard.press('i');
  const fields = page.getByRole('region', { name: 'Additional information' });
  await title(page, 97).hover();
  await fields.getByText('Марина Орлова').waitFor();
  await page.keyboard.press('ArrowDown');
  await fields.getByText('Сергей Громов').waitFor();
  await page.keyboard.press('i');
  await fields.waitFor({ state: 'detached' });

  await space.setFaults({ match: `DELETE ${INSTANCES}`, status: 400, body: {} });
  await page.keyboard.press('Control+k');
  await page.locator('[data-ui-test=deleteButton]').click();
  await notice(page, 'Error receiving data').waitFor();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await expect.poll(() => selection(page)).toEqual(toRowIds(99, 98, 97));
  await space.clearFaults();

  // 98 is verified, which its form's rule protects.
  await page.keyboard.press('Control+k');
  await page.locator('[data-ui-test=deleteButton]').click();
  await notice(page, 'cannot be deleted').waitFor();
  const bar = page.getByRole('toolbar', { name: 'Actions' });
  // Before the notice goes.
  await bar.getByRole('button', { name: 'Actions' }).click({ trial: true, timeout: 3000 });
  await row(page, 99).waitFor({ state: 'detached' });
  await expect.poll(() => selection(page)).toEqual(toRowIds(98));
  const [deletion] = (await space.requests(`DELETE ${INSTANCES}`)).slice(-1);
  expect(new Set(deletion!.body as string[])).toEqual(new Set([remark(99), remark(97)]));

  await page.keyboard.press('Control+a');
  await expect.poll(() => ticked(page).count()).toBe(await rows(page).count());
  await page.keyboard.press('Control+a');
  await bar.waitFor({ state: 'detached' });
  await expect.poll(() => ticked(page).count()).toBe(0);

  for (const answer of ['cancelButton', 'applyDelete']) {
    await title(page, 95).click({ button: 'right' });
    await page.locator('[data-ui-test=deleteButton]:not([aria-disabled=true])').click();
    await page.locator(`[data-ui-test=${answer}]`).click();
    await page.locator(`[data-ui-test=${answer}]`).waitFor({ state: 'detached' });
  }
  await row(page, 95).waitFor({ state: 'detached' });
  await expect
    .poll(async () => (await space.requests(`DELETE ${INSTANCES}`)).filter(({ body }) => String(body) === remark(95)))
    .toHaveLength(1);
  await title(page, 98).click({ button: 'right' });
  await page.locator('[data-ui-test=deleteButton][aria-disabled=true]').waitFor();
  await page.keyboard.press('Escape');
  await page.locator('[data-ui-test=deleteButton]').waitFor({ state: 'detached' });

  // A link to an item of the view that is shown already.
  await goTo(page, `${REMARKS}/view-item-id=${remark(98)}`);
  await page.getByRole('dialog').getByText('Замечание стройконтроля').waitFor();
});

test('a page of items that cannot be read says so and comes at the next try; no definition of a view does harm', async () => {
  const space = new Space();
  await space.setFaults({ match: 'GET /platform/query/execute', status: 500, body: {} });
  const { page } = await openApp({ as: 'admin', at: REMARKS, space, width: 1000 });
  const again = page.getByRole('button', { name: 'Try again' });
  await again.waitFor();
  // The first answer to the connection check also reads the list again.
  await waitUntilQuiet(page);
  await space.clearFaults();
  await again.click();
  await row(page, 100).waitFor();
  await rest(page);

  await space.setFaults({ match: 'GET /platform/query/execute', status: 500, body: {} });
  await page.mouse.move(500, 400);
  const more = page.getByRole('button', { name: 'Show more' });
  await scrollUntil(page, more, 600);
  await space.clearFaults();
  // Scrolling tries again, like the button.
  await scrollUntil(page, row(page, 1), -600, 1200);

  const admin = await connect(space.url, 'admin');
  const map = `({ id, title }) => ({
    id,
    title: { value: title + '!' },
    docUrl: 'javascript:document.title="run"',
  })`;
  const change = (name: string, patch: object[]) =>
    admin.send('PATCH', '/platform/views', { ids: [idOf(`view ${name}`)], patch });
  await change('remarks', [
    { op: 'add', path: '/map', value: map },
    { op: 'replace', path: '/title', value: 'Remarks' },
  ]);
  await page.getByRole('heading', { name: 'Remarks' }).waitFor();
  await page.reload();
  await rows(page).getByText('Слабая тяга в вентиляции!').first().waitFor();
  const download = row(page, 100).getByLabel('Download');
  await download.click();
  expect(await download.getAttribute('href')).toBeNull();

  await change('floors', [{ op: 'add', path: '/class', value: 'Hologram' }]);
  await goTo(page, `#/view/view-id=${idOf('view floors')}`);
  await page.getByText('This view is not available').waitFor();
});
