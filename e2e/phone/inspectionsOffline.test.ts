import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { restartOffline, setFlightMode } from '../steps/flightMode.ts';
import { pressSave, saveButton } from '../steps/formPages.ts';
import { openApp } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { rest } from '../steps/olderPages.ts';
import { passTimeUntil } from '../steps/passTimeUntil.ts';

const PLACES = ['/platform/form-instances', '/platform/calendar-events', '/platform/inspection-schedule-requests'];

const card = (page: Page, title: string | RegExp) =>
  page.locator('[data-ui-test=inspectionRequest]').filter({ hasText: title });
const field = (page: Page, name: string) => page.getByLabel(name, { exact: false });

async function openList(page: Page): Promise<void> {
  await goTo(page, '#/schedule');
  await card(page, /№/).first().waitFor();
  await rest(page);
}

async function filterByReviewer(page: Page, name: string): Promise<void> {
  await page.getByText('Фильтр', { exact: true }).click();
  await page.locator('[data-ui-test=filterByReviewer]').click();
  await page.getByPlaceholder('Ответственный').fill(name);
  await page.getByRole('dialog').getByText(name).click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
}

async function setTime(page: Page, name: string, value: string): Promise<void> {
  await field(page, name).fill(value);
  await field(page, name).blur();
}

test('inspections are asked for and changed without a network, and each write reaches the server once', async () => {
  const { page, space } = await openApp({ as: 'petrov', phone: true, clock: true, locale: 'ru' });
  const offline = await restartOffline(page);

  await openList(page);
  for (const name of ['Сергей Громов', 'Марина Орлова']) await filterByReviewer(page, name);
  await card(page, 'Distribution board DB-3').waitFor({ state: 'detached' });
  await card(page, 'Гидроизоляция приямка').waitFor();
  await card(page, 'Стяжка пола').waitFor();
  await page.locator('.MuiChip-deleteIcon').click();
  await card(page, 'Анкеровка выпусков колонн').waitFor();

  await page.getByText('Создать', { exact: true }).click();
  await field(page, 'Что проверить').fill('Шов бетонирования');
  await page.getByRole('group', { name: 'Проверяющие' }).getByRole('button').first().click();
  await page.getByRole('dialog').last().getByText('James Clarke').click();
  await page.getByRole('dialog').last().getByRole('button', { name: 'Готово' }).click();
  await setTime(page, 'Начало проверки', '01.12.2031 12:00');
  await setTime(page, 'Конец проверки', '01.12.2031 13:00');
  await page.locator('[data-ui-test=applyCreateButton]').click();
  await card(page, 'Шов бетонирования').waitFor();
  await filterByReviewer(page, 'James Clarke');
  await card(page, 'Опалубка перекрытия').waitFor({ state: 'detached' });
  await card(page, 'Шов бетонирования').waitFor();
  await page.locator('.MuiChip-deleteIcon').click();

  await card(page, 'Анкеровка выпусков колонн').click();
  await field(page, 'Подробности').fill('Ряд В');
  await pressSave(page);
  await saveButton(page).waitFor({ state: 'detached' });

  await page.reload();
  // The phone opens what its user has left open.
  await expect.poll(() => field(page, 'Подробности').inputValue()).toBe('Ряд В');
  await page.getByRole('dialog').getByRole('button', { name: 'Назад' }).click();
  await offline.waitFor();
  await openList(page);
  await card(page, 'Шов бетонирования').waitFor();
  await card(page, 'Ряд В').waitFor();

  await space.clearFaults();
  await setFlightMode(page, false);
  const sent = async () =>
    (await space.requests()).flatMap(({ method, path }) =>
      method !== 'GET' && PLACES.includes(path) ? `${method} ${path}` : [],
    );
  const [forms, events, requests] = PLACES;
  const writes = [`POST ${forms}`, `POST ${events}`, `POST ${requests}`, `PATCH ${requests}`, `PATCH ${forms}`];
  await passTimeUntil(page, async () => (await sent()).length >= writes.length);
  await expect.poll(() => sent()).toEqual(writes);
  const admin = await connect(space.url, 'admin');
  const { body } = await admin.send(
    'GET',
    `/platform/inspection-schedule-requests/search?title.contains=Шов бетонирования`,
  );
  const startTime = new Date(2031, 11, 1, 12).getTime();
  expect(body).toMatchObject([{ startTime, numberplate: '31', calendarEventId: expect.any(String) }]);
});
