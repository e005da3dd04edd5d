/*
 * Checks the tab with a project's charts, which another server draws inside a frame. The tests
 * pick charts from the panel, compare the drawn numbers with the server's own, let the access
 * token grow old, and make the list of charts fail. Time and faults are under the test's control,
 * so an hour passes at once. The page has to be at rest before a tap, which is why the calls to
 * rest stand between the steps.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { projects } from '../../local/server/sample/places.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp, type Space } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { waitUntilQuiet } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { addressOf } from '../steps/projectPages.ts';

/**
 * A minute beyond the hour, so that a token good for one hour is surely out of date.
 */
const HOUR_AND_A_MINUTE = '01:01:00';
const PAGE = '.page-project-analytics';
const NO_ACCESS = 129;
const chartsOf = (project: { id: string }) => addressOf('project-analytics', project);

const chart = (page: Page) => page.frameLocator(`${PAGE} iframe`);
const panel = (page: Page) => page.locator(PAGE).getByRole('dialog');
const press = (page: Page, button: 'dashboard' | 'reload') => tap(page.locator(`${PAGE} .menu-analytic-${button}`));

/** What a hostile chart server could try from inside its frame. */
function replaceApp(): string {
  try {
    // Runs in the frame's own document. Where the browser forbids the frame to move the top
    // window, the assignment throws and the answer is refused.
    top!.location.href = 'about:blank';
    return 'replaced';
  } catch {
    return 'refused';
  }
}

/** Waits for the chart of the states, with the numbers that the server has for the project. */
async function expectStates(page: Page, space: Space, { id }: { id: string }): Promise<void> {
  const admin = await connect(space.url, 'admin');
  const [summary] = await admin.read<{ stateCounter: { count: number }[] }[]>(
    `/extra/project?ids=${id}&includeChild=true`,
  );
  // The labels are expected from the largest count to the smallest. The sort is made on numbers,
  // so 12 comes before 9, and they become text just for the comparison.
  const counts = summary!.stateCounter.map(({ count }) => count).toSorted((a, b) => b - a);
  await expect.poll(() => chart(page).locator('svg text.count').allTextContents()).toEqual(counts.map(String));
}

async function pick(page: Page, title: string): Promise<void> {
  // A tap on a page that is still arriving, or is moved by the bar of the phone's download, would be lost.
  await page.locator('body:not(.show-header-sync)').waitFor({ timeout: 90_000 });
  await rest(page);
  await press(page, 'dashboard');
  await panel(page).getByRole('button', { name: title }).click();
  // The panel lies over the page, so the caller goes on when it is gone.
  await panel(page).waitFor({ state: 'detached' });
}

test("the charts of a project: picked, searched, for another project, and through an hour's pause", async () => {
  const { page, space } = await openApp({ as: 'admin', at: chartsOf(projects.riverside), width: 1440, clock: true });
  await expectStates(page, space, projects.riverside);
  await expect.poll(() => chart(page).locator('.sidemenu').isVisible()).toBe(false);
  expect(await chart(page).locator('body').evaluate(replaceApp)).toBe('refused');

  await rest(page);
  await press(page, 'dashboard');
  // Capitals on purpose: the chart is titled in small letters, and the search must find it all the
  // same.
  await panel(page).getByRole('searchbox').fill('BY CONTRACTOR');
  await expect.poll(() => panel(page).getByRole('listitem').allTextContents()).toEqual(['Issues by contractor']);
  expect(await findSerious(page, PAGE)).toEqual([]);
  await panel(page).getByRole('button', { name: 'Issues by contractor' }).click();
  await chart(page).getByText('Монолит-Сервис').waitFor();

  await goTo(page, chartsOf(projects.quay));
  await chart(page).getByText('North Quay Electrical').waitFor();
  await expect.poll(() => chart(page).locator('p').textContent()).toBe('North Quay Business Centre');

  /** The tokens with which the chart server was asked. */
  const keys = async () => (await space.requests('GET /charts')).map(({ query }) => query.api_key![0]);
  // The token of the latest request. The hour passes while another tab is open, so the return to
  // the charts has to ask with a new one.
  const first = (await keys()).at(-1);
  await goTo(page, addressOf('project-works', projects.quay));
  await rest(page);
  await page.clock.fastForward(HOUR_AND_A_MINUTE);
  await goTo(page, chartsOf(projects.quay));
  await expect.poll(async () => (await keys()).at(-1)).not.toBe(first);
  await rest(page);

  // Now the hour passes with the chart open, and the reload button has to fetch a new token
  // without the tab being left.
  const second = (await keys()).at(-1);
  await page.clock.fastForward(HOUR_AND_A_MINUTE);
  await press(page, 'reload');
  await expect.poll(async () => (await keys()).at(-1)).not.toBe(second);

  await page.context().setOffline(true);
  await page.getByText('No server connection').waitFor();
  // The chart must be there again without a tap once the connection returns.
  await page.context().setOffline(false);
  await chart(page).getByText('North Quay Electrical').waitFor();
});

test.each([
  ['an empty list', { body: [], status: 200 }, 'Вам не доступен ни один график'],
  ['a refused list', { refuse: NO_ACCESS }, 'Не удалось загрузить графики'],
])('%s is explained, and asked for again at the next visit', async (_, fault, message) => {
  const { page, space } = await openApp({ as: 'orlova', locale: 'ru', width: 390, at: '#/dashboard-projects' });
  await waitUntilQuiet(page);
  // Set while another page is open and quiet, so that the first visit to the charts already meets
  // the fault.
  await space.setFaults({ match: 'GET /nrs/grafanalytics/dashboards', ...fault });
  await goTo(page, chartsOf(projects.riverside));
  await page.getByText(message).waitFor();
  await rest(page);
  await goTo(page, addressOf('project-works', projects.riverside));
  await rest(page);
  // The fault goes while the user is on another tab. If the page remembered the failed or empty
  // list, the chart picked below would not be there.
  await space.clearFaults();
  await goTo(page, chartsOf(projects.riverside));
  await expect.poll(() => space.requests('GET /nrs/grafanalytics/dashboards')).toHaveLength(1);
  await pick(page, 'Замечания по состоянию');
  await expectStates(page, space, projects.riverside);
});

test('a phone opens a chart in its own browser, and a contractor has no such tab', async () => {
  const { page, space } = await openApp({ as: 'orlova', locale: 'ru', phone: true, at: chartsOf(projects.riverside) });
  await page.getByText('Выберите график').waitFor();
  await expect.poll(() => space.requests('GET /nrs/grafanalytics/dashboards')).toHaveLength(1);
  await pick(page, 'Просроченные замечания');
  // On a phone the chart stands in a frame inside a dialog, not in the page where the other tests
  // look for it.
  const opened = page.frameLocator('dialog iframe');
  await opened.getByText('Просрочено').waitFor();
  await expect.poll(() => opened.locator('.sidemenu').isVisible()).toBe(false);

  const { page: other } = await openApp({ as: 'petrov', space, at: addressOf('project-works', projects.house1) });
  // Waits for some tab to show first, because on an empty page the missing charts tab would prove
  // nothing.
  await other.locator('.tab-item:visible').first().waitFor();
  await expect.poll(() => other.locator('.tab-item[data-action=project-analytics]').isVisible()).toBe(false);
});
