/*
 * Follows an inspection request through its creation and its change, where one save writes a form,
 * a calendar event and a request to three separate places on the server. The tests make the server
 * refuse these writes one after another, try again, and then read all three places to see that
 * they agree and that nothing is there twice. A second signed-in page shows that a new request
 * reaches somebody else's list. The instructional films of a first visit come before all this: a
 * page opened without SEEN has to deal with them first.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { Colleague, pressSave, saveButton } from '../steps/formPages.ts';
import { findHardToHit } from '../steps/findHardToHit.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp, type Space } from '../steps/journey.ts';
import { rest } from '../steps/olderPages.ts';
import { notice } from '../steps/projectPages.ts';

const [FORMS, EVENTS, REQUESTS] = ['/form-instances', '/calendar-events', '/inspection-schedule-requests'] as const;
const AT = '#/schedule';
/**
 * Passed when a page is opened, this keeps the films' dialog from covering the list.
 */
const SEEN = { isOpenOnboardingSchedule: 'false' };

type Item = Record<string, unknown> & { id: string };

/**
 * Matches any part of a card's text, so a title must not occur in another card when a single one
 * is meant; a pattern can pick out many at once.
 */
const card = (page: Page, title: string | RegExp) =>
  page.locator('[data-ui-test=inspectionRequest]').filter({ hasText: title });
const films = (page: Page) => page.getByRole('dialog', { name: /Instructional videos|Обучающие видео/ });
const dialog = (page: Page) => page.getByRole('dialog', { name: /Create an request|Создание заявки/ });
/**
 * Labels are matched by a part of their text, which lets a field be found even if its label
 * carries more than the name.
 */
const field = (page: Page, name: string) => page.getByLabel(name, { exact: false });

/**
 * Gives one flag per film in page order, true while it plays. Comparing the whole list also shows
 * that the film before has stopped.
 */
const listPlaying = (page: Page) =>
  films(page)
    .locator('video')
    .evaluateAll((videos) => videos.map((video) => !(video as HTMLVideoElement).paused));

/**
 * Leaving the field lets the form take over the typed text before the next step depends on it.
 */
async function setTime(page: Page, name: string, value: string): Promise<void> {
  await field(page, name).fill(value);
  await field(page, name).blur();
}

/** What the server holds of one work. */
async function readStored(space: Space, work: string): Promise<Record<'forms' | 'events' | 'requests', Item[]>> {
  const admin = await connect(space.url, 'admin');
  const read = async (place: string) => (await admin.send('GET', `/platform${place}`)).body as Item[];
  // Forms and requests are found by their exact title. Events are found by the first line of their
  // comment, and the line break keeps longer titles with the same beginning out. Nothing found
  // gives an empty list, so a comparison with one item fails plainly.
  const [forms, events, requests] = await Promise.all([read(FORMS), read(EVENTS), read(REQUESTS)]);
  return {
    forms: forms.filter(({ title }) => title === work),
    events: events.filter(({ comment }) => String(comment).startsWith(`${work}\n`)),
    requests: requests.filter(({ title }) => title === work),
  };
}

test('after the films of the first visit a foreman asks for an inspection, which is stored once whatever fails', async () => {
  const { page, space } = await openApp({ as: 'petrov', at: AT, width: 1440 });
  // Opened in the same space before the request exists and never reloaded, so the card that
  // appears on it later must have arrived by itself.
  const { page: inspector } = await openApp({ as: 'clarke', at: AT, space, width: 1440, plain: SEEN });

  await films(page).getByText('Create request').waitFor();
  await expect.poll(() => listPlaying(page)).toEqual([false, false, false]);
  await films(page).getByRole('button', { name: 'Next video' }).click();
  await expect.poll(() => listPlaying(page)).toEqual([false, true, false]);
  await films(page).getByRole('button', { name: 'Next video' }).click();
  await expect.poll(() => listPlaying(page)).toEqual([false, false, true]);
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);
  await films(page).locator('[data-ui-test=closeButton]').click();
  await films(page).waitFor({ state: 'detached' });
  await page.reload();
  // Waiting for a card first gives the absence of the films a meaning: on a page still loading, a
  // count of zero would prove nothing.
  await card(page, 'Distribution board DB-3').waitFor();
  await expect.poll(() => films(page).count()).toBe(0);

  const save = dialog(page).locator('[data-ui-test=applyCreateButton]');
  await page.keyboard.press('c');
  await save.click();
  await expect.poll(() => field(page, 'Что проверить').getAttribute('aria-invalid')).toBe('true');
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);
  // Nothing is lost with an empty form.
  await page.keyboard.press('Escape');
  await dialog(page).waitFor({ state: 'detached' });
  await page.keyboard.press('c');
  const work = 'Rebar & links, axis 7';
  await field(page, 'Что проверить').fill(work);
  // With text in the form, Escape leads to a question; cancelling it must bring back the form with
  // the text in it.
  await page.keyboard.press('Escape');
  await page.locator('[data-ui-test=cancelButton]').click();
  await expect.poll(() => field(page, 'Что проверить').inputValue()).toBe(work);
  await dialog(page).getByRole('group', { name: 'Проверяющие' }).getByRole('button').first().click();
  await page.getByRole('dialog').last().getByText('James Clarke').click();
  await page.getByRole('dialog').last().getByRole('button', { name: 'Ready' }).click();
  await setTime(page, 'Начало проверки', '01.12.2031 12:00');
  // An end an hour before the start, which must be refused with a notice while the form stays open
  // for correction.
  await setTime(page, 'Конец проверки', '01.12.2031 11:00');
  await save.click();
  await notice(page, 'Проверка не может закончиться раньше').waitFor();
  await setTime(page, 'Конец проверки', '01.12.2031 13:00');

  // The places are in the order in which a new request is written, so each round gets one step
  // further before it fails. The text changes every time: whatever an earlier round has already
  // stored must still end up with the last text.
  for (const [place, answer] of [
    [FORMS, 'Written before the first try'],
    [EVENTS, 'Before the second'],
    [REQUESTS, 'Before the third'],
  ] as const) {
    await field(page, 'Подробности').fill(answer);
    await space.setFaults({ match: `POST /platform${place}`, nth: 1, refuse: 500 });
    await save.click();
    // The request has to be seen before the busy state is read. Straight after the click the
    // button may still say that it is not busy, and the check would pass too early.
    await expect.poll(async () => (await space.requests(`POST /platform${place}`)).length).toBeGreaterThan(0);
    await expect.poll(() => save.getAttribute('aria-busy')).toBe('false');
    await page.getByRole('alert').last().waitFor();
    await expect.poll(() => field(page, 'Подробности').inputValue()).toBe(answer);
    await space.clearFaults();
  }
  await field(page, 'Подробности').fill('Both layers');
  // The double click adds one more chance of a duplicate after three failed tries.
  await save.dblclick();
  await dialog(page).waitFor({ state: 'detached' });
  await card(page, work).waitFor();
  await card(inspector, work).waitFor();
  // Months count from zero, so 11 is December. The hours are in the zone of the test process,
  // which has to be that of the page for 12:00 and 13:00 to mean the same moments.
  const [startTime, endTime] = [12, 13].map((hour) => new Date(2031, 11, 1, hour).getTime());
  const { forms, events, requests } = await readStored(space, work);
  // Arrays must match in length here, so these three checks also say that there is exactly one
  // form, one event and one request.
  expect(forms).toMatchObject([{ data: { work, details: 'Both layers' } }]);
  expect(events).toMatchObject([{ startTime, endTime }]);
  // The request must point to the event and the form that were stored, not to those of an
  // abandoned try.
  expect(requests).toMatchObject([
    { description: 'Both layers', startTime, endTime, calendarEventId: events[0]!.id, formInstanceId: forms[0]!.id },
  ]);
  expect(requests[0]!.assignedTo).toEqual(events[0]!.assignedTo);
});

test('a change that is refused half way is told and kept, and a broken rule takes no request off the list', async () => {
  const { page, space } = await openApp({ as: 'petrov', at: AT, width: 1440, plain: SEEN });
  const work = 'Анкеровка выпусков колонн';
  await card(page, work).click();
  await field(page, 'Подробности').waitFor();
  const [before] = (await readStored(space, work)).requests;
  const endTime = Number(before!.endTime) + 3_600_000;
  // A Russian date such as 07.03.2030, 14:05:00 gives the groups 07, 03, 2030, 14, 05 and 00; the
  // seconds are dropped, and the rest is put together again as the input expects it.
  const [day, month, year, hour, minute] = new Date(endTime).toLocaleString('ru').match(/\d+/g)!;
  await setTime(page, 'Конец проверки', `${day}.${month}.${year} ${hour}:${minute}`);
  await field(page, 'Подробности').fill('Ряд Б и ряд В');

  // After each refusal the page must tell of it and keep the text, so that the save at the end can
  // finish whatever the earlier rounds left undone.
  for (const place of [EVENTS, REQUESTS, FORMS]) {
    await space.setFaults({ match: `PATCH /platform${place}`, nth: 1, refuse: 500 });
    await pressSave(page);
    await expect.poll(async () => (await space.requests(`PATCH /platform${place}`)).length).toBeGreaterThan(0);
    await expect.poll(() => saveButton(page).getAttribute('aria-busy')).not.toBe('true');
    await page.getByRole('alert').last().waitFor();
    await expect.poll(() => field(page, 'Подробности').inputValue()).toBe('Ряд Б и ряд В');
    // A reviewer must not read a time that his calendar does not have.
    if (place === EVENTS) expect((await readStored(space, work)).requests).toEqual([before]);
    await space.clearFaults();
  }
  await pressSave(page);
  await saveButton(page).waitFor({ state: 'detached' });
  const { forms, events, requests } = await readStored(space, work);
  expect(forms).toMatchObject([{ data: { details: 'Ряд Б и ряд В', endsAt: endTime } }]);
  expect(events).toMatchObject([{ id: before!.calendarEventId, endTime }]);
  // Spreading the old request first demands that all its other fields are unchanged; the time of
  // the update can be any number, since it cannot be known beforehand.
  expect(requests).toMatchObject([
    { ...before, description: 'Ряд Б и ряд В', endTime, updatedDate: expect.any(Number) },
  ]);

  await page.keyboard.press('Escape');
  await field(page, 'Подробности').waitFor({ state: 'detached' });
  const server = new Colleague(space, 'admin');
  // Three ways for a rule to be broken: one never returns, one gives back something taken from the
  // form, and one cannot be parsed. The list is loaded again afterwards, so that it has to cope
  // with all three.
  await server.setHook('inspection-request', 'onChange', '() => { for (;;); }');
  await server.setHook('inspection-request', 'viewUpdate', '({ form }) => form.scheme');
  await server.setHook('inspection-request', 'canDelete', 'not an expression');
  await page.reload();
  await card(page, work).waitFor();
  // The number sign picks out the cards in general, and at least twelve must be there: a single
  // rule that fails must not empty or shorten the list.
  await expect.poll(() => card(page, /№/).count()).toBeGreaterThan(11);
});

test('on a phone the films and the form of a new request can be reached with a finger', async () => {
  const { page } = await openApp({ as: 'petrov', at: AT, width: 390, touch: true, locale: 'ru' });
  // Joins both kinds of findings, so an empty list means that neither check has objections, and a
  // failure shows what was found.
  const findFaults = async () => [
    ...(await findSerious(page, '[role=dialog]')),
    ...(await findHardToHit(page, '[role=dialog]')),
  ];
  await films(page).getByText('Создание заявки').waitFor();
  await rest(page);
  await expect.poll(() => findFaults()).toEqual([]);
  await films(page).getByRole('button', { name: 'Следующее видео' }).tap();
  await expect.poll(() => listPlaying(page)).toEqual([false, true, false]);
  // Beside the sheet.
  await page.touchscreen.tap(200, 100);
  await films(page).waitFor({ state: 'detached' });

  // The exact match keeps out longer labels that contain the same word.
  await page.getByText('Создать', { exact: true }).tap();
  await dialog(page).locator('[data-ui-test=applyCreateButton]').waitFor();
  await rest(page);
  await expect.poll(() => findFaults()).toEqual([]);
});
