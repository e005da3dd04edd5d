import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../local/server/connect.ts';
import { type OpenedApp, openApp } from './journey.ts';

const bar = (page: Page, text: string) => page.getByRole('status').filter({ hasText: text });
const failurePage = (page: Page) => page.getByRole('dialog').filter({ hasText: 'did not have time to sync' });
const row = (page: Page, name: string) => page.locator('.project-row, .work-row').filter({ hasText: name });

const setFlightMode = (page: Page, isOn: boolean) =>
  page.evaluate((wanted) => globalThis.localPhone!.setFlightMode(wanted), isOn);

const awaitCopy = (page: Page) => bar(page, 'Ready to work offline').waitFor({ timeout: 60_000 });

/** The tasks in the phone's database, by id. */
const readTasks = (page: Page) =>
  page.evaluate(async () => {
    const rows = await globalThis.localPhone!.realmDatabase.read({ type: 'task', query: [] });
    return Object.fromEntries(rows.map(({ id, title, state, dueDate }) => [id, [title, state, dueDate ?? null]]));
  });

async function readServer({ space }: OpenedApp) {
  const tasks = await (await connect(space.url, 'admin')).read<Record<string, unknown>[]>('/task');
  return Object.fromEntries(tasks.map(({ id, title, state, dueDate }) => [id, [title, state, dueDate ?? null]]));
}

test('the app starts without a network from what it has downloaded, and catches up when it is back', async () => {
  const opened = await openApp({ as: 'admin', phone: true });
  const { page, space } = opened;
  await bar(page, 'Synchronization in progress').waitFor();
  await awaitCopy(page);
  await row(page, 'North Quay').waitFor();
  const counted = await row(page, 'North Quay').textContent();
  expect(await readTasks(page)).toEqual(await readServer(opened));

  await setFlightMode(page, true);
  await page.reload();
  await bar(page, 'No network connection').waitFor();
  await expect.poll(() => row(page, 'North Quay').textContent()).toBe(counted);
  expect(await failurePage(page).count()).toBe(0);

  const colleague = await connect(space.url, 'orlova');
  const [task] = await colleague.read<{ id: string }[]>('/task');
  const patch = [{ op: 'replace', path: '/title', value: 'Seen by a colleague' }];
  await colleague.send('PATCH', '/nrs/task', { ids: [task!.id], patch });
  await space.clearFaults();
  await setFlightMode(page, false);
  await expect.poll(async () => (await readTasks(page))[task!.id]?.[0]).toBe('Seen by a colleague');
  expect((await space.requests('GET /nrs/task')).filter(({ query }) => query.offset)).toEqual([]);
  await bar(page, 'No network connection').waitFor({ state: 'detached' });
});
