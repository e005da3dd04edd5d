import { expect, test } from 'vitest';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects, sheets } from '../../local/server/sample/places.ts';
import { setFlightMode } from '../steps/flightMode.ts';
import { openApp } from '../steps/journey.ts';
import { goTo, hashOf } from '../steps/loginPage.ts';
import { waitUntilQuiet } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { awaitSheet } from '../steps/planEditor.ts';
import { addressOf } from '../steps/projectPages.ts';

test('in flight mode nothing reaches the server, also after a restart, and the app still starts', async () => {
  const { page, space } = await openApp({ as: 'admin', phone: true });
  await page.locator('.kv-loading-hide').waitFor({ state: 'attached' });
  await setFlightMode(page, true);
  await page.reload();
  await page.locator('.kv-loading-hide').waitFor({ state: 'attached' });
  await space.clearFaults();
  const read = (path: string) =>
    page.evaluate(async (url) => (await fetch(url, { credentials: 'omit' }).catch(() => undefined))?.status, path);
  await expect.poll(() => read('nrs/ping/user')).toBeUndefined();
  await expect.poll(() => page.evaluate(() => globalThis.localPhone!.isOnline)).toBe(false);
  await expect.poll(() => space.requests()).toEqual([]);

  await setFlightMode(page, false);
  await expect.poll(() => read('nrs/ping/user')).toBeTypeOf('number');
});

test('a phone without the antivirus that the organisation requires is told so, and the app closes', async () => {
  const organisation = { scc: { def: { requiredPackages: ['com.example.shield'] } } };
  const { page } = await openApp({ as: 'clarke', phone: true, stored: organisation });
  // The start opens a page meanwhile, which may close the first question; it is asked again.
  await page.getByText('ЖК «Речной»').waitFor();
  await waitUntilQuiet(page);
  const question = page.getByRole('dialog').last();
  await question.getByText('no trusted antivirus is found').waitFor();
  await question.getByRole('button', { name: 'OK', exact: true }).click();
  await page.getByRole('button', { name: 'Open the app' }).waitFor();
});

test('a push notice opens its task, plan or filtered list when it is tapped, and nothing while the app is in use or once they are off', async () => {
  const { page } = await openApp({ as: 'admin', phone: true });
  const receive = (command: string, data: object, isActive = false) =>
    page.evaluate((notice) => globalThis.localPhone!.push.receive(notice), {
      isActive,
      additionalData: { action: { command, data } },
    });
  const hash = () => page.evaluate(() => location.hash);
  const isSubscribed = () => page.evaluate(() => globalThis.localPhone!.push.isSubscribed);
  await expect.poll(isSubscribed).toBe(true);
  await waitUntilQuiet(page);

  const task = { taskId: idOf('task 0') };
  const plan = { planId: /([^/]+):PLAN$/.exec(String(sheets.facade.ancestry))![1]! };
  const before = await hash();
  await receive('open_plan', plan, true);
  await expect.poll(() => hash()).toBe(before);
  await receive('open_task', task);
  await page.getByRole('textbox', { name: 'Name', exact: true }).waitFor();
  await expect.poll(() => hash()).toBe(`#/edit-task/task-id=${task.taskId}`);

  await receive('open_plan', plan);
  await expect.poll(() => page.locator('.tq-plan-name').textContent()).toBe('Фасад 1–12');
  await awaitSheet(page);

  await receive('open_task_filter', { projectId: projects.sectionA.id, important: true });
  await page.locator('.filter-label-type', { hasText: 'Important' }).waitFor();
  await expect.poll(() => hash()).toBe(`#/project-remarks/pj=${projects.sectionA.id}`);
  // A further notice about the tasks that are already on the screen.
  await receive('open_task_filter', { projectId: projects.sectionA.id, onPlan: true });
  await page.locator('.filter-label-type', { hasText: 'Marked in the drawing' }).waitFor();

  // This one starts the app.
  await page.addInitScript(
    (notice) => {
      const timer = setInterval(() => {
        if (!globalThis.localPhone?.push.isSubscribed) return;
        clearInterval(timer);
        globalThis.localPhone.push.receive(notice);
      });
    },
    { isActive: false, additionalData: { action: { command: 'open_plan', data: plan } } },
  );
  await page.reload();
  await expect.poll(() => hash()).toContain(`#/editor/pl=${plan.planId}`);
  await awaitSheet(page);

  await goTo(page, '#/app-settings');
  await page.getByText('Push', { exact: true }).waitFor();
  await rest(page);
  await tap(page.getByText('Push', { exact: true }));
  await expect.poll(isSubscribed).toBe(false);
  await waitUntilQuiet(page);
  await page.reload();
  await waitUntilQuiet(page);
  await expect.poll(() => isSubscribed()).toBe(false);
});

test('a notice or a link that is tapped over a half-filled form asks while the form is still there', async () => {
  const { page } = await openApp({ as: 'admin', phone: true });
  const form = `#/formInstance-instances/form-id=${idOf('form permit-to-work')}`;
  const address = `edit-task/task-id=${idOf('task 0')}`;
  const action = { command: 'open_task', data: { taskId: idOf('task 0') } };
  const tapNotice = () =>
    page.evaluate((notice) => globalThis.localPhone!.push.receive(notice), {
      isActive: false,
      additionalData: { action },
    });
  await expect.poll(() => page.evaluate(() => globalThis.localPhone!.push.isSubscribed)).toBe(true);
  await goTo(page, form);
  await tap(page.locator('[data-ui-test=addFormInstance]'));
  const field = page.getByRole('dialog').locator('input[type=text]').first();
  await field.fill('Half a sentence');

  for (const follow of [tapNotice, () => page.evaluate(`handleOpenURL('tarnell:///#/${address}')`)]) {
    await follow();
    await page.locator('[data-ui-test=cancelButton]').click();
    await page.locator('[data-ui-test=cancelButton]').waitFor({ state: 'detached' });
    expect([await hashOf(page), await field.inputValue()]).toEqual([form, 'Half a sentence']);
  }
  await tapNotice();
  await page.locator('[data-ui-test=resetButton]').click();
  await page.getByRole('textbox', { name: 'Name', exact: true }).waitFor();
  await expect.poll(() => hashOf(page)).toBe(`#/${address}`);
  await expect.poll(() => page.getByRole('dialog').count()).toBe(1);

  // The popup for a name or a text on a plan closes by a step back.
  await goTo(page, addressOf('project-works', projects.riverside));
  await page.locator('.work-row').first().waitFor();
  await rest(page);
  await tap(page.locator('.add-new-project'));
  const name = page.locator('.new-name-edit-field');
  await name.fill('Ramp');
  await tapNotice();
  await page.locator('[data-ui-test=cancelButton]').click();
  await page.locator('[data-ui-test=cancelButton]').waitFor({ state: 'detached' });
  expect(await name.inputValue()).toBe('Ramp');
  await tapNotice();
  await page.locator('[data-ui-test=resetButton]').click();
  await page.getByRole('textbox', { name: 'Name', exact: true }).waitFor();
  await expect.poll(() => hashOf(page)).toBe(`#/${address}`);
});
