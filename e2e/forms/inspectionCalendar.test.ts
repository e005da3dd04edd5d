/*
 * Drives the dialog in which an inspection gets its date, time and reviewers, through a real
 * browser and against a server space of its own for each test. The first test books by dragging
 * over a weekend on which the clock changes, then compares what the server stored before and
 * after. The second walks through times that the dialog must refuse, and the third pulls the
 * phone's bottom sheet with raw touch events. The helpers share one pattern: act, then wait until
 * the page has settled, because positions are measured in pixels and a moving layout would send
 * the pointer elsewhere. Expected times are computed in UTC and read back from the inputs in the
 * page's own zone.
 */
import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { users } from '../../local/server/sample/people.ts';
import { findHardToHit } from '../steps/findHardToHit.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp, type Space } from '../steps/journey.ts';
import { rest } from '../steps/olderPages.ts';

const AT = '#/gallery/section=inspection-calendar';
const WORK = 'Earthing of the roof plant';
const REQUESTS = '/inspection-schedule-requests';
const EVENTS = '/calendar-events';
/**
 * The calendar's first row of hours is nine o'clock, so hourOf turns an hour into a row by
 * subtracting this: 10 gives row 1 and 20 gives row 11.
 */
const [FIRST_HOUR, HOUR_MS] = [9, 3_600_000];
/**
 * Column numbers in the week view, counted from zero with Monday first.
 */
const [SATURDAY, SUNDAY] = [5, 6];

/** The second Sunday of the next year's March. In Havana it begins at one o'clock. */
const changeOfClock = new Date(Date.UTC(new Date().getUTCFullYear() + 1, 2, 14));
// Going back from the 14th by its weekday number lands on a Sunday from the 8th to the 14th. If
// the 14th is a Wednesday (3), the result is the 11th; if it is itself a Sunday (0), it stays.
changeOfClock.setUTCDate(14 - changeOfClock.getUTCDay());
/**
 * Midnight UTC of the day before. All sums here are in UTC, where a day has 24 hours even when the
 * local one does not.
 */
const saturday = new Date(Number(changeOfClock) - 24 * HOUR_MS);
/**
 * Turns the UTC date into the form that the date input shows: 2031-03-09 becomes 09.03.2031. It
 * suits dates built at midnight UTC; a local midnight could fall on the neighbouring day.
 */
const textOf = (day: Date) => day.toISOString().slice(0, 10).split('-').toReversed().join('.');

type Item = Record<string, unknown> & { id: string; comment?: string; title?: string };

/**
 * Reads as admin straight from the server, so the result does not depend on what the page shows.
 * An event has no link to the title except the first line of its comment; the line break in the
 * test keeps out works whose titles merely begin with the same words.
 */
async function readStored(space: Space): Promise<{ request: Item; events: Item[] }> {
  const { send } = await connect(space.url, 'admin');
  const read = async (place: string) => (await send('GET', `/platform${place}`)).body as Item[];
  const [requests, events] = await Promise.all([read(REQUESTS), read(EVENTS)]);
  return {
    request: requests.find(({ title }) => title === WORK)!,
    events: events.filter(({ comment }) => comment?.startsWith(`${WORK}\n`)),
  };
}

const own = (page: Page) => page.locator('.rbc-event.own');
const saveButton = (page: Page) => page.locator('[data-ui-test=saveChanges]');
const input = (page: Page, name: 'date' | 'startTime' | 'endTime') => page.locator(`[data-ui-test=${name}Input]`);
/**
 * Gives date, start and end in that order, so one comparison checks all three and a failed poll
 * shows them together.
 */
const times = (page: Page) =>
  Promise.all((['date', 'startTime', 'endTime'] as const).map((name) => input(page, name).inputValue()));
const hourOf = (page: Page, day: number, hour: number) =>
  page
    .locator('.rbc-day-slot')
    .nth(day)
    .locator('.rbc-timeslot-group')
    .nth(hour - FIRST_HOUR);

/**
 * Looks through the browser's list of loaded resources for the dialog's module. The first test
 * expects false before the dialog is opened and true after, which keeps this code out of the first
 * load of the page.
 */
const hasCalendarCode = (page: Page) =>
  page.evaluate(() =>
    performance.getEntriesByType('resource').some(({ name }) => name.includes('drawEditInspectionCalendarDialog')),
  );

/**
 * Waiting for the own event, and not just for the dialog, makes sure that the calendar is drawn
 * before a caller measures or drags in it.
 */
async function open(page: Page): Promise<void> {
  await page.getByRole('button', { name: WORK }).click();
  await own(page).waitFor();
  await rest(page);
}

/**
 * The text is typed as a whole and confirmed with Enter; callers then wait for the effect they
 * need.
 */
async function setDay(page: Page, day: Date): Promise<void> {
  await input(page, 'date').fill(textOf(day));
  await input(page, 'date').press('Enter');
}

/** Drags with the mouse from a place in the first element to one in the second, each given as a part of its height. */
async function drag(page: Page, from: Locator, fromPart: number, to: Locator, toPart: number): Promise<void> {
  // The mouse works in window coordinates, so scrolling comes first and both boxes are measured
  // after it. The second element is not scrolled to: it must already be in the window once the
  // first one is.
  await from.scrollIntoViewIfNeeded();
  await rest(page);
  const [start, end] = [(await from.boundingBox())!, (await to.boundingBox())!];
  await page.mouse.move(start.x + start.width / 2, start.y + start.height * fromPart);
  await page.mouse.down();
  // Ten intermediate moves let the calendar see a drag in progress instead of a single jump.
  await page.mouse.move(end.x + end.width / 2, end.y + end.height * toPart, { steps: 10 });
  await page.mouse.up();
}

/** Presses keys on the dial of the hours, then on that of the minutes. */
async function turnClock(page: Page, name: 'startTime' | 'endTime', hours: string[], minutes: string[]): Promise<void> {
  await input(page, name).click();
  const clock = page.getByRole('dialog', { name: 'Select time' });
  // Index 0 is the button of the hours and 1 that of the minutes. An empty list of keys still
  // selects its dial but leaves the value as it was.
  for (const [part, keys] of [hours, minutes].entries()) {
    await clock.locator('button[aria-pressed]').nth(part).click();
    await clock.getByRole('listbox').focus();
    for (const key of keys) await page.keyboard.press(key);
  }
  await clock.getByRole('button', { name: 'OK' }).click();
  // The next step may open the same dialog for the other input, so this one has to be gone first.
  await clock.waitFor({ state: 'detached' });
}

test('an inspection is booked beside what its reviewers have booked, over a change of the clock', async () => {
  const { page, space } = await openApp({ as: 'clarke', at: AT, width: 1440, timeZone: 'America/Havana' });
  const orlova = users.find(({ email }) => String(email).startsWith('orlova@'))!;
  const testing = {
    id: idOf('event of the calendar journey'),
    comment: 'Cube test\nLaboratory',
    reviewers: [orlova.id],
    startTime: Number(saturday) + 17 * HOUR_MS,
    endTime: Number(saturday) + 18 * HOUR_MS,
  };
  await (await connect(space.url, 'admin')).send('POST', `/platform${EVENTS}`, testing);
  const before = await readStored(space);
  await page.getByRole('button', { name: WORK }).waitFor();
  await expect.poll(() => hasCalendarCode(page)).toBe(false);
  await open(page);
  await expect.poll(() => hasCalendarCode(page)).toBe(true);
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);

  await setDay(page, saturday);
  await expect.poll(() => page.locator('.rbc-day-slot').count()).toBe(1);
  await page.locator('[data-ui-test=addReviewerButton]').click();
  const people = page.getByRole('dialog', { name: 'Select reviewer' });
  await people.getByRole('searchbox').fill('Орлова М');
  await people.getByRole('checkbox', { name: 'Марина Орлова' }).click();
  await people.waitFor({ state: 'detached' });
  const booked = page.locator('.rbc-event.other');
  await booked.getByText('Cube test').waitFor();

  await page.locator('[data-ui-test=weekButton]').click();
  await expect.poll(() => page.locator('.rbc-day-slot').count()).toBe(7);
  // From 5% to 95% of one row is about 10:03 to 10:57, and the selection widens to the full hour.
  // Starting inside the row avoids its borders, where a pixel could mean the neighbouring hour.
  await drag(page, hourOf(page, SATURDAY, 10), 0.05, hourOf(page, SATURDAY, 10), 0.95);
  await expect.poll(() => times(page)).toEqual([textOf(saturday), '10:00', '11:00']);
  // The event is held by its middle, 10:30, and dropped at 10:30 on Sunday, so the day changes and
  // the hours stay. A shift by a fixed 24 hours would show 11:00 here, because Sunday is an hour
  // shorter.
  await drag(page, own(page), 0.5, hourOf(page, SUNDAY, 10), 0.5);
  await expect.poll(() => times(page)).toEqual([textOf(changeOfClock), '10:00', '11:00']);
  await own(page).hover();
  // The last handle is the lower edge. 55% of the row of eleven is 11:33, which snaps to 11:30.
  await drag(page, own(page).locator('.rbc-addons-dnd-resize-ns-anchor').last(), 0.5, hourOf(page, SUNDAY, 11), 0.55);
  await expect.poll(() => times(page)).toEqual([textOf(changeOfClock), '10:00', '11:30']);
  // An event of another person cannot be moved, and trying to must not alter the own one either.
  await drag(page, booked, 0.5, hourOf(page, SUNDAY, 14), 0.5);
  await expect.poll(() => times(page)).toEqual([textOf(changeOfClock), '10:00', '11:30']);
  // Only another period or another reviewer is asked for.
  const asked = (await space.requests(`GET /platform${EVENTS}`)).map(({ query }) => JSON.stringify(query));
  // Removing duplicates must change nothing: a query sent twice would make the lists differ in
  // length.
  expect(asked).toEqual([...new Set(asked)]);

  await space.setFaults({ match: `PATCH /platform${REQUESTS}`, refuse: 500 });
  await saveButton(page).click();
  await page.getByRole('alert').last().waitFor();
  await expect.poll(() => saveButton(page).getAttribute('aria-busy')).toBe('false');
  await space.clearFaults();
  // The double click checks that a repeated save does no harm. The lists compared below must match
  // in length, so a second event would fail the test, as would one with a new id.
  await saveButton(page).dblclick();
  await own(page).waitFor({ state: 'detached' });
  // Summer time: four hours behind Greenwich.
  const [startTime, endTime] = [14, 15.5].map((hour) => Number(changeOfClock) + hour * HOUR_MS);
  const after = await readStored(space);
  expect(after.request).toMatchObject({ startTime, endTime, calendarEventId: before.request.calendarEventId });
  expect(after.request.reviewers).toEqual([...(before.request.reviewers as string[]), orlova.id]);
  expect(after.events).toMatchObject([{ id: before.events[0]!.id, startTime, endTime }]);
});

test('a time at which nobody can inspect gets its message and is not saved; the calendar shows months and days', async () => {
  const { page } = await openApp({ as: 'clarke', at: AT, width: 1440 });
  await open(page);
  await setDay(page, saturday);
  await page.locator('[data-ui-test=weekButton]').click();
  await expect.poll(() => page.locator('.rbc-day-slot').count()).toBe(7);
  await drag(page, hourOf(page, SATURDAY, 10), 0.05, hourOf(page, SATURDAY, 10), 0.95);
  await saveButton(page).waitFor();

  const message = (text: string) => page.getByRole('dialog').getByText(text);
  // Two hours down from 10 gives 8, and one minute down from 00 gives 59 without taking a further
  // hour: 8:59, just before the calendar's first row.
  await turnClock(page, 'startTime', ['ArrowDown', 'ArrowDown'], ['ArrowDown']);
  await expect.poll(() => times(page)).toEqual([textOf(saturday), '8:59', '11:00']);
  await message('Incorrect start time entered').waitFor();
  await saveButton(page).waitFor({ state: 'detached' });
  await expect.poll(() => own(page).count()).toBe(0);
  // The same number of steps back restores 10:00, and the save button has to return with it.
  await turnClock(page, 'startTime', ['ArrowUp', 'ArrowUp'], ['ArrowUp']);
  await saveButton(page).waitFor();
  await turnClock(
    page,
    'endTime',
    ['ArrowDown'],
    Array.from({ length: 10 }, () => 'ArrowUp'),
  );
  await message('Minimum inspection time 15 minutes').waitFor();
  await expect.poll(() => input(page, 'startTime').getAttribute('aria-invalid')).toBe('true');
  await drag(page, hourOf(page, SATURDAY, 20), 0.05, hourOf(page, SATURDAY, 20), 0.95);
  await expect.poll(() => times(page)).toEqual([textOf(saturday), '20:00', '21:00']);
  // One hour up from 21:00 gives 22:00, with the minutes untouched.
  await turnClock(page, 'endTime', ['ArrowUp'], []);
  await message('Incorrect end time entered').waitFor();
  // Two full days back are in the past in any time zone, although textOf writes the UTC date; one
  // day would be too close.
  await setDay(page, new Date(Date.now() - 48 * HOUR_MS));
  await message('Incorrect date entered').waitFor();
  await saveButton(page).waitFor({ state: 'detached' });

  await page.locator('[data-ui-test=monthButton]').click();
  await page.locator('[data-ui-test=todayButton]').click();
  await page.locator('.rbc-date-cell.rbc-now button').click();
  await expect.poll(() => page.locator('.rbc-day-slot').count()).toBe(1);
  await page.locator('[data-ui-test=comeBackButton]').click();
  await page.locator('.rbc-calendar').waitFor({ state: 'detached' });
});

test('on a phone one day stands under a sheet that a finger pulls to three heights', async () => {
  const { page } = await openApp({ as: 'orlova', at: AT, width: 390, touch: true, locale: 'ru' });
  await open(page);
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);
  const sheet = page.locator('[data-ui-test=bottomSheet]');
  const title = page.getByRole('heading', { name: 'Дата и время проверки' });
  const finger = await page.context().newCDPSession(page);

  // Sends one touch start and eight moves, evenly spaced: from 20 to 300 the finger goes down 35
  // pixels at a time. Pausing for a frame after each point keeps the page from merging them into
  // one jump. The x of 195 is the middle of a window 390 wide.
  async function swipe(from: number, to: number): Promise<void> {
    await rest(page);
    const steps = 8;
    for (let step = 0; step <= steps; step++) {
      const touchPoints = [{ x: 195, y: from + ((to - from) * step) / steps }];
      await finger.send('Input.dispatchTouchEvent', { type: step ? 'touchMove' : 'touchStart', touchPoints });
      // The page looks at a gesture once for each picture that it draws.
      await page.evaluate(() => new Promise(requestAnimationFrame));
    }
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  }
  const heightOf = async () => Math.round((await sheet.boundingBox())!.height);
  // Heights in pixels for this window; the third, 52, is the sheet when it is pulled down.
  const [full, half] = [728, 390];
  await expect.poll(heightOf).toBe(half);

  // A point eight pixels below the sheet's upper edge, measured afresh before each pull because
  // the sheet has moved since the last one.
  const top = async () => (await sheet.boundingBox())!.y + 8;
  await swipe(await top(), 100);
  await title.waitFor({ state: 'detached' });
  await expect.poll(heightOf).toBe(full);
  expect(await findHardToHit(page, '[data-ui-test=bottomSheet]')).toEqual([]);
  // Brings the content back to its start, so that the finger going down pulls the sheet and does
  // not scroll what is in it.
  await sheet.evaluate((element) => element.scrollTo(0, 0));
  await swipe(20, 300);
  await title.waitFor();
  await expect.poll(heightOf).toBe(half);
  await swipe(await top(), 700);
  await expect.poll(heightOf).toBe(52);
  await swipe(await top(), 400);
  await expect.poll(heightOf).toBe(half);
  // Who scrolls the calendar wants to see it.
  await swipe(300, 150);
  await expect.poll(heightOf).toBe(52);
});
