/*
 * Checks that the page and the server agree when answers or events come late or not at all. One
 * test holds the events back while a value is changed and changed back, for a project and for a
 * task. The other loses the answer to a copy and makes sure that it is neither repeated nor shown
 * as a success.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects } from '../../local/server/sample/places.ts';
import { openApp } from '../steps/journey.ts';
import { interceptEvents, waitUntilQuiet } from '../steps/network.ts';
import { addressOf, notice } from '../steps/projectPages.ts';

const nameField = (page: Page) => page.getByRole('textbox', { name: 'Project Name', exact: true });
const stateButton = (page: Page, state: string) =>
  page.getByRole('button', { name: state === 'opened' ? 'Open' : 'Complete', exact: true });

// Each row brings its own way to set the value and to tell that the first value is shown, so one
// test body serves both types.
test.each([
  {
    type: 'project',
    at: addressOf('project-settings', projects.riverside),
    field: 'name',
    values: ['ЖК «Речной»', 'Changed'],
    isReady: async (page: Page) => (await nameField(page).inputValue()) === 'ЖК «Речной»',
    set: (page: Page, name: string) =>
      nameField(page)
        .fill(name)
        .then(() => nameField(page).blur()),
  },
  {
    type: 'task',
    at: `#/edit-task/task-id=${idOf('task 0')}`,
    field: 'state',
    values: ['opened', 'completed'],
    isReady: async (page: Page) => (await stateButton(page, 'opened').getAttribute('aria-pressed')) === 'true',
    set: (page: Page, state: string) => stateButton(page, state).click(),
  },
] as const)(
  'the $field of a $type that is changed and changed back before any event ends as it was',
  async ({ type, at, field, values: [first, second], isReady, set }) => {
    const { page, space } = await openApp({ as: 'orlova', at });
    const events = await interceptEvents(page);
    await expect.poll(() => isReady(page)).toBe(true);
    // The events of the start have to be over before the hold, so that only those of the two
    // changes are kept back.
    await waitUntilQuiet(page);

    events.hold();
    await set(page, second);
    await set(page, first);
    const patches = () => space.requests(`PATCH /nrs/${type}`);
    // Exactly two patches are expected, in this order: for the task, "completed" and then
    // "opened".
    await expect
      .poll(patches)
      .toMatchObject(
        [second, first].map((value) => ({ status: 200, body: { patch: [{ path: `/${field}`, value }] } })),
      );
    const { ids } = (await patches())[0]!.body as { ids: string[] };
    const admin = await connect(space.url, 'admin');
    await expect.poll(() => admin.read(`/${type}?ids=${ids[0]}`)).toMatchObject([{ [field]: first }]);

    // The events arrive only now, when the first change is already out of date. It must not bring
    // the second value back to the page.
    events.release();
    await waitUntilQuiet(page);
    await expect.poll(() => isReady(page)).toBe(true);
  },
);

test('a copy whose answer is lost is made once, and is not reported as done', async () => {
  const { page, space } = await openApp({ as: 'admin', at: addressOf('project-works', projects.riverside) });
  const parking = page.locator('.work-row').filter({ has: page.getByText('Подземный паркинг', { exact: true }) });
  await parking.getByRole('checkbox').check();
  // Only the first request loses its answer. A repeated one would go through and make a second
  // copy, which the two counts below would reveal.
  await space.setFaults({ match: 'POST /nrs/project/copy', nth: 1, drop: 'answer' });
  await page.locator('.works-selection').getByRole('button', { name: 'Duplicate' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Yes', exact: true }).click();

  await notice(page, 'may have done what you asked').waitFor();
  // The bracket is left open so that a copy counts whatever follows the word.
  await expect.poll(() => page.getByText('Подземный паркинг (копия').count()).toBe(1);
  await expect.poll(() => space.requests('POST /nrs/project/copy')).toHaveLength(1);
  await expect.poll(() => parking.getByRole('checkbox').isChecked()).toBe(true);
});
