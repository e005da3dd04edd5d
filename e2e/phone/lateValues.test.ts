import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { restartOffline, setFlightMode } from '../steps/flightMode.ts';
import { pressSave, saveButton } from '../steps/formPages.ts';
import { openApp } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { passTimeUntil } from '../steps/passTimeUntil.ts';
import { notice } from '../steps/projectPages.ts';

const INSPECTION = 'Закладные детали лифтовой шахты';
const ISSUE = idOf('task 0');
const REQUESTS = '/platform/inspection-schedule-requests';

const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });
const state = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const card = (page: Page) => page.locator('[data-ui-test=inspectionRequest]').filter({ hasText: INSPECTION });

const toPatch = (values: object) =>
  Object.entries(values).map(([name, value]) => ({ op: 'add', path: `/${name}`, value: value as unknown }));

test('what was entered on a phone without a network leaves what the office has entered since, and its user is told', async () => {
  const { page, space } = await openApp({ as: 'orlova', phone: true, clock: true, locale: 'ru' });
  await restartOffline(page);
  await goTo(page, '#/schedule');
  await card(page).click();
  await page.locator('[data-ui-test=statusButton]').click();
  await page.getByRole('menuitem', { name: 'Новая' }).click();
  await pressSave(page);
  await saveButton(page).waitFor({ state: 'detached' });
  await goTo(page, `#/edit-task/task-id=${ISSUE}`);
  await state(page, 'Устранено').click();
  for (const [name, text] of Object.entries({ Описание: 'Сетка <5 мм>', Местоположение: 'Холл' })) {
    await field(page, name).fill(text);
    await field(page, name).blur();
  }

  const { send } = await connect(space.url, 'admin');
  const read = async (path: string) => ((await send('GET', path)).body as Record<string, unknown>[])[0]!;
  const readIssue = () => read(`/nrs/task?ids=${ISSUE}`);
  const readInspection = () => read(`${REQUESTS}/search?title.contains=${encodeURIComponent(INSPECTION)}`);
  const closed = { state: 'verified', completeDate: Date.now(), description: 'Заделано' };
  await send('PATCH', '/nrs/task', { ids: [ISSUE], patch: toPatch(closed) });
  const accepted = { status: idOf('inspection_statuses  Принята'), updatedDate: Date.now() };
  await send('PATCH', REQUESTS, { ids: [(await readInspection()).id], patch: toPatch(accepted) });

  await page.clock.fastForward(3_600_000);
  await space.clearFaults();
  await setFlightMode(page, false);
  await passTimeUntil(page, async () => (await readIssue()).location === 'Холл');
  await notice(page, 'Не сохранено: Статус (Новая)').getByRole('button').click();
  await notice(page, 'Сетка <5 мм>').waitFor();
  await passTimeUntil(page, async () => (await field(page, 'Описание').inputValue()) === closed.description);
  await expect.poll(() => state(page, 'Закрыто').getAttribute('aria-pressed')).toBe('true');
  await goTo(page, '#/schedule');
  await card(page).filter({ hasText: 'Принята' }).waitFor();
  expect([await readIssue(), await readInspection()]).toMatchObject([closed, accepted]);

  // The phone may have sent this in his pocket.
  await page.reload();
  await notice(page, 'Сетка <5 мм>').waitFor();
});
