import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import type { Item } from '../../local/server/state/Item.ts';
import { entityPath } from '../../local/server/state/entityPath.ts';
import { projects } from '../../local/server/sample/places.ts';
import { findScheduleTask } from '../../local/server/sample/schedules.ts';
import { findHardToHit } from '../steps/findHardToHit.ts';
import { findSerious } from '../steps/findSerious.ts';
import { awaitSync, setFlightMode } from '../steps/flightMode.ts';
import { openApp, type Space } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { holdBack } from '../steps/network.ts';
import { press, rest, tap } from '../steps/olderPages.ts';
import { notice } from '../steps/projectPages.ts';

const SCHEDULES = '#/msp-tasks';
const DAY_MS = 86_400_000;
const NO_ACCESS = 129;
const { sectionA, parking, house1, house2 } = projects;

const card = (page: Page, project: Item, position: string) =>
  page.locator(`.msp-card[data-id="${findScheduleTask(project, position).id}"]`);
const shownPercent = (page: Page, position: string) =>
  expect.poll(() => card(page, sectionA, position).locator('output').textContent());
const bar = (page: Page, text: string) => page.getByRole('status').filter({ hasText: text });

/** The commands that have reached the server, in order. */
async function sentCommands(space: Space): Promise<string[]> {
  const posts = await space.requests('POST /rs/commands');
  return posts.map(({ body }) => {
    const { command, content } = (body as { data: { command: string; content: object } }).data;
    return [command, ...Object.keys(content).filter((field) => /percent|start|finish|text/i.test(field))].join(' ');
  });
}

interface Point {
  x: number;
  y: number;
}

/** Moves a finger from the handle of a task's slider: sideways by a share of the slider, and up by pixels. */
async function swipe(page: Page, position: string, percent: number, up = 0): Promise<void> {
  const track = card(page, sectionA, position).locator('.msp-track');
  // The list rolls on after a swipe.
  let top: number | undefined;
  const hasStopped = async () => top === (top = (await track.boundingBox())!.y);
  await expect.poll(hasStopped).toBe(true);
  // After a roll it may be on the screen, but under the building's name.
  await track.evaluate((element) => element.scrollIntoView({ block: 'center' }));
  await rest(page);
  const { width } = (await track.boundingBox())!;
  const { x, y, height } = (await track.locator('.msp-handle').boundingBox())!;
  const finger = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Point[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints });
  const at = (share: number) => ({ x: x + (share * width * percent) / 100, y: y + height / 2 - share * up });
  await touch('touchStart', at(0));
  for (const share of [0.1, 0.2, 0.6, 1]) await touch('touchMove', at(share));
  await touch('touchEnd');
  await rest(page);
}

test('a foreman reports without a network; after a day his copy is too old, and all he did arrives once', async () => {
  const { page, space } = await openApp({ as: 'petrov', phone: true, locale: 'ru', clock: true, at: SCHEDULES });
  await page.setViewportSize({ width: 390, height: 800 });
  await card(page, sectionA, '1.10').waitFor();
  await awaitSync(page);
  await setFlightMode(page, true);
  await bar(page, 'Нет подключения к сети').waitFor();

  // A thumb that scrolls the list never moves quite straight.
  await swipe(page, '2.1', 6, 300);
  await shownPercent(page, '2.1').toBe('0%');
  // Nor does one that stops the rolling list stay quite where it is.
  await swipe(page, '2.1', 2);
  await shownPercent(page, '2.1').toBe('0%');
  await swipe(page, '2.1', 30);
  await shownPercent(page, '2.1').toBe('30%');
  // A tap on the line saves nothing, and must not look as if it did.
  const track = card(page, sectionA, '2.1').locator('.msp-track');
  const handleAt = expect.poll(() => track.locator('.msp-handle').evaluate(({ style }) => style.left));
  await tap(track, { position: { x: 200, y: 22 } });
  await handleAt.toBe('30%');
  // The next building's schedule has the same tasks.
  const building = page.locator('.msp-card.is-header', { hasText: 'Секция А' });
  await expect.poll(async () => (await building.boundingBox())!.y).toBe(82);
  await tap(card(page, sectionA, '2.1').locator('[data-action=finish]'));
  await page.locator('.kv-container:not(.kv-slide) .page-select-date').waitFor();
  await rest(page);
  await tap(page.locator('button.kdp-day-item:visible').last());
  await tap(page.locator('.page-select-date .btn-done'));
  await tap(card(page, sectionA, '2.1').locator('[data-action=comments]'));
  const comments = page.locator('.kv-container:not(.kv-slide) .page-msp-task-comments');
  await comments.locator('.type-comment-field').fill('Начали с третьего этажа');
  await press(page, 'Enter');
  await comments.getByText('Начали с третьего этажа').waitFor();
  await comments.locator('.type-comment-field').fill('Завтра четвёртый');
  const readDrafts = () =>
    page.evaluate(() => {
      const { files } = globalThis.localPhone!;
      return files.readText(`${files.dataFolder}drafts.text`);
    });
  await expect.poll(readDrafts).toContain('Завтра четвёртый');

  await page.reload();
  await comments.getByText('Начали с третьего этажа').waitFor();
  await expect.poll(() => comments.locator('.type-comment-field').inputValue()).toBe('Завтра четвёртый');
  await rest(page);
  await tap(comments.locator('.back-action'));
  await shownPercent(page, '2.1').toBe('30%');
  await card(page, sectionA, '2.1').getByText('Изменение ещё не отправлено').waitFor();

  await page.clock.fastForward(DAY_MS + 60_000);
  await page.reload();
  await card(page, sectionA, '2.1').waitFor();
  await rest(page);
  await tap(card(page, sectionA, '2.1').locator('[data-action=start]'));
  await notice(page, 'Данные не обновлялись больше суток').waitFor();
  await expect.poll(() => card(page, sectionA, '2.1').locator('.msp-handle:visible').count()).toBe(0);

  await space.clearFaults();
  await setFlightMode(page, false);
  await expect.poll(() => sentCommands(space), { timeout: 60_000 }).toHaveLength(3);
  await card(page, sectionA, '2.1').getByText('На сервере, в MS Project ещё не передано').waitFor();
  await card(page, sectionA, '2.1').locator('.msp-handle').waitFor({ state: 'attached' });
  await expect
    .poll(() => sentCommands(space))
    .toEqual(['update percentComplete', 'update finish', 'createComment text']);

  await setFlightMode(page, true);
  await bar(page, 'Нет подключения к сети').waitFor();
  await swipe(page, '2.1', 20);
  await shownPercent(page, '2.1').toBe('50%');
  await page.reload();
  await shownPercent(page, '2.1').toBe('50%');
  // The office replaces the schedule meanwhile.
  const office = await connect(space.url, 'admin');
  await office.send('DELETE', '/nrs/project', [sectionA.id]);
  await setFlightMode(page, false);
  const told = notice(page, 'График «Секция А» тем временем отправили в архив');
  await told.getByRole('button').click({ timeout: 60_000 });

  // Nothing is wrong with his rights.
  await goTo(page, `#/msp-task-comments/msp-task-id=${findScheduleTask(sectionA, '2.1').id}`);
  await comments.locator('.type-comment-field').fill('Начали с пятого этажа');
  await press(page, 'Enter');
  await notice(page, 'Этой работы нет в графике').waitFor();
});

test.each([390, 820])(
  'rights decide at %i px: what may be edited, why not, and whether the page stays',
  async (width) => {
    const { page, space } = await openApp({ as: 'petrov', width, at: SCHEDULES });
    const task = (project: Item, position: string) =>
      page.locator(`[data-id="${findScheduleTask(project, position).id}"]:visible`);
    const percentOf = (project: Item, position: string) =>
      task(project, position).locator('[data-action=percentComplete]');
    await task(sectionA, '1.10').waitFor();
    await rest(page);
    expect([...(await findSerious(page, 'html')), ...(await findHardToHit(page, 'html'))]).toEqual([]);
    await tap(percentOf(parking, '2'));
    await notice(page, "don't have permission to change this schedule").waitFor();

    await space.setFaults({ match: 'POST /rs/msproject-server/*', nth: 1, refuse: NO_ACCESS });
    await tap(page.locator('.sync-button:visible, [data-action=sync]:visible').first());
    await notice(page, 'access').waitFor();

    const admin = await connect(space.url, 'admin');
    const { userId } = await connect(space.url, 'petrov');
    const setPolicy = ({ id }: Item, ...policy: string[]) =>
      admin.send('POST', '/nrs/permission', { userId, projectId: id, policy });
    await setPolicy(parking);
    await task(parking, '2').waitFor({ state: 'detached' });
    await setPolicy(parking, 'mspTask:read');
    await task(parking, '2').waitFor();
    await setPolicy(house1);
    await task(sectionA, '1.10').waitFor({ state: 'detached' });
    // The only schedule that is left goes along with its project.
    const move = [{ op: 'replace', path: '/ancestry', value: entityPath(house2) }];
    await admin.send('PATCH', '/nrs/project', { ids: [parking.id], patch: move });
    await page.locator('.page-msp-tasks').getByText('Корпус 2 / Подземный паркинг').waitFor();
    await setPolicy(parking);
    await notice(page, 'no longer have permission to read schedules').waitFor();
    await page.locator('.kv-container:not(.kv-slide) .page-dashboard-projects').waitFor();
  },
);

test('what the server refuses for good is taken back, once the user has typed his next value; what it refuses for an old token is repeated', async () => {
  const { page, space } = await openApp({ as: 'petrov', width: 1440, touch: true, at: SCHEDULES });
  const inputOf = (position: string) =>
    page.locator(`.msp-row[data-id="${findScheduleTask(sectionA, position).id}"] input`);
  const [input, next] = [inputOf('1.10'), inputOf('1')];
  await input.waitFor();
  await rest(page);
  const before = await input.inputValue();
  await tap(input);
  expect(await input.evaluate((field) => field === document.activeElement)).toBe(true);
  await space.setFaults({ match: 'POST /rs/commands', nth: 1, refuse: NO_ACCESS });
  const commands = await holdBack(page, /\/rs\/commands/);
  await input.fill('99');
  await next.fill('9');
  commands.release();
  await notice(page, 'access').waitFor();
  await rest(page);
  await page.keyboard.type('5');
  await press(page, 'Enter');
  await expect.poll(() => input.inputValue()).toBe(before);
  expect([await next.inputValue(), await sentCommands(space)]).toEqual(['95', Array(2).fill('update percentComplete')]);

  const mark = page.locator(`.msp-row[data-id="${findScheduleTask(sectionA, '1.10').id}"] .msp-sync i:visible`);
  await rest(page);
  await space.expireTokens();
  await input.fill('99');
  await press(page, 'Enter');
  await expect.poll(() => mark.getAttribute('title')).toBe('On the server, not yet in MS Project');
  await space.expireTokens();
  await tap(page.locator('.msp-project').filter({ hasText: 'Секция А' }).getByText('Synchronise'));
  await expect.poll(() => mark.count()).toBe(0);
});
