import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { restartOffline, setFlightMode } from '../steps/flightMode.ts';
import { pressSave, saveButton } from '../steps/formPages.ts';
import { openApp } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { tap } from '../steps/olderPages.ts';
import { passTimeUntil } from '../steps/passTimeUntil.ts';
import { notice } from '../steps/projectPages.ts';

const INSPECTION = 'Закладные детали лифтовой шахты';
const ISSUE = idOf('task 0');
const REQUESTS = '/platform/inspection-schedule-requests';

const state = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const card = (page: Page) => page.locator('[data-ui-test=inspectionRequest]').filter({ hasText: INSPECTION });

const toPatch = (values: object) =>
  Object.entries(values).map(([name, value]) => ({ op: 'add', path: `/${name}`, value: value as unknown }));

test('what the office has accepted stays accepted when a phone that did not know of it finds a network', async () => {
  const { page, space } = await openApp({ as: 'orlova', phone: true, clock: true, locale: 'ru' });
  await restartOffline(page);
  await goTo(page, '#/schedule');
  await tap(card(page));
  await page.locator('[data-ui-test=statusButton]').click();
  await page.getByRole('menuitem', { name: 'Новая' }).click();
  await pressSave(page);
  await saveButton(page).waitFor({ state: 'detached' });
  await goTo(page, `#/edit-task/task-id=${ISSUE}`);
  await state(page, 'Устранено').click();

  const { send } = await connect(space.url, 'admin');
  const read = async (path: string) => ((await send('GET', path)).body as Record<string, unknown>[])[0]!;
  const readIssue = () => read(`/nrs/task?ids=${ISSUE}`);
  const readInspection = () => read(`${REQUESTS}/search?title.contains=${encodeURIComponent(INSPECTION)}`);
  const closed = { state: 'verified', completeDate: Date.now() };
  await send('PATCH', '/nrs/task', { ids: [ISSUE], patch: toPatch(closed) });
  const accepted = { status: idOf('inspection_statuses  Принята') };
  await send('PATCH', REQUESTS, { ids: [(await readInspection()).id], patch: toPatch(accepted) });

  await space.clearFaults();
  await setFlightMode(page, false);
  await passTimeUntil(page, async () => (await state(page, 'Закрыто').getAttribute('aria-pressed')) === 'true');
  await notice(page, `«${INSPECTION}» тем временем получил другой`).waitFor();
  await goTo(page, '#/schedule');
  await card(page).filter({ hasText: 'Принята' }).waitFor();
  expect([await readIssue(), await readInspection()]).toMatchObject([closed, accepted]);
});
