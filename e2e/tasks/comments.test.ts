import type { Page, Route } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import type { Fault } from '../../local/server/http/Faults.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { openApp, Space } from '../steps/journey.ts';
import { accountOf, goTo, logIn } from '../steps/loginPage.ts';
import { holdBack, waitUntilQuiet } from '../steps/network.ts';
import { passTimeUntil } from '../steps/passTimeUntil.ts';

const AT = `#/edit-task/task-id=${idOf('task 0')}`;

/** Shows the comments of the task that the address names. */
async function showComments(page: Page): Promise<void> {
  await page.getByRole('tab', { name: /Comments|Комментарии/ }).click();
  await page.getByRole('dialog').getByRole('listitem').first().waitFor();
}

/** Only types: before a click, the browser draws several frames, which takes a second on a busy machine. */
async function write(page: Page, ...texts: string[]): Promise<void> {
  // Disabled until the user's rights are known, which may be after the comments are shown.
  await page.getByRole('textbox', { name: /Write a comment|Написать комментарий/, disabled: false }).focus();
  for (const text of texts) {
    await page.keyboard.insertText(text);
    await page.keyboard.press('Enter');
  }
  await page.getByText(texts.at(-1)!).waitFor();
}

async function sentTo(space: Space): Promise<string[]> {
  const requests = await space.requests('POST /nrs/comment');
  return requests.map(({ body }) => (body as { text: string }).text);
}

/** The texts of the comments that the server has, oldest first. */
async function storedOn(space: Space): Promise<string[]> {
  const comments = await (await connect(space.url, 'admin')).read<{ text: string }[]>('/comment');
  return comments.map(({ text }) => text);
}

test('comments outlive a lost server and a reload, and arrive once, in order', async () => {
  const space = new Space();
  const [{ page }, other] = await Promise.all([
    openApp({ as: 'admin', at: AT, space, clock: true }),
    openApp({ as: 'orlova', at: AT, space }),
  ]);
  for (const window of [page, other.page]) await showComments(window);
  await waitUntilQuiet(page);

  await space.setFaults({ match: '/nrs/*', drop: true }, { match: '/rs/*', drop: true });
  const texts = ['Grout is missing', 'Tiles are on site', 'Nobody may read this', 'Done by Friday'];
  await write(page, ...texts);
  await page.reload();
  await page.getByRole('heading', { name: 'Error loading projects' }).waitFor();

  const held = await holdBack(page, '**/nrs/comment');
  await space.clearFaults();
  await space.setFaults({ match: 'POST /nrs/comment', nth: 3, refuse: 129 });
  // The app finds the server by itself, so its button "Check connection" may be gone at any moment.
  await passTimeUntil(page, () => page.locator('.page-project-no-data').isHidden());
  await passTimeUntil(page, async () => held.count > 0);
  held.release();
  await page.getByText('Not saved: “Nobody may read this”').waitFor();
  await expect.poll(() => sentTo(space)).toEqual(texts);
  await page.goto(`${space.url}/${AT}`);
  await showComments(page);
  // Its author may ask somebody, and send it again.
  await expect
    .poll(() => page.getByRole('textbox', { name: 'Write a comment' }).inputValue())
    .toBe('Nobody may read this');

  await expect
    .poll(async () => (await storedOn(space)).slice(-3))
    .toEqual(['Grout is missing', 'Tiles are on site', 'Done by Friday']);
  for (const { page: window } of [{ page }, other]) {
    await window.getByText('Done by Friday').waitFor();
    const shown = await window.getByRole('dialog').locator('li p').allTextContents();
    expect(shown.slice(-3)).toEqual(['Grout is missing', 'Tiles are on site', 'Done by Friday']);
  }
  await expect.poll(() => page.evaluate(() => localStorage.getItem('kv-command-queue-storage'))).toContain('"val":[]');
});

test('a comment of a closed tab waits for its author, whoever uses the browser meanwhile', async () => {
  const space = new Space();
  const stored = { scc: { def: { features: { sessionStorage: true } } } };
  const { page } = await openApp({ space, stored, clock: true });
  const enter = async (tab: Page, user: string) => {
    await logIn(tab, user);
    await tab.locator('.page-dashboard-projects .project-row').first().waitFor();
    await goTo(tab, AT);
    await showComments(tab);
  };
  await enter(page, 'clarke');
  await waitUntilQuiet(page);
  // Not by a fault of the server: a request that is on its way there would outlive both the tab and the fault.
  await page.context().setOffline(true);
  await write(page, 'Of the first');

  const other = await page.context().newPage();
  await page.close();
  await other.context().setOffline(false);
  for (const [user, text] of [
    ['admin', 'Of the second'],
    ['clarke', 'Of the first'],
  ] as const) {
    await other.goto(space.url);
    await other.evaluate(() => sessionStorage.clear());
    await other.reload();
    await enter(other, user);
    if (user === 'admin') await write(other, text);
    await passTimeUntil(other, async () => (await sentTo(space)).includes(text));
  }
  await expect.poll(() => sentTo(space)).toEqual(['Of the second', 'Of the first']);
  const comments = await (await connect(space.url, 'admin')).read<{ text: string; owner: string }[]>('/comment');
  expect(Object.fromEntries(comments.map(({ text, owner }) => [text, owner]))).toMatchObject({
    'Of the first': accountOf('clarke').id,
    'Of the second': accountOf('admin').id,
  });
});

test('a comment that waits outlives a session that the server has ended', async () => {
  const { page, space } = await openApp({ as: 'clarke', at: AT, clock: true });
  await showComments(page);
  await waitUntilQuiet(page);
  const body = { status: 401, message: JSON.stringify({ code: 202 }) };
  await space.setFaults({ match: '/nrs/*', status: 401, body });
  await write(page, 'Written too late');
  await passTimeUntil(page, () => page.locator('.kv-container:not(.kv-slide) #email').isVisible());
  await space.clearFaults();
  await logIn(page, 'clarke');
  await passTimeUntil(page, async () => (await storedOn(space)).includes('Written too late'));
});

/** What may befall requests in a row, and how many it takes: the client itself repeats a lost one. */
const TROUBLES: readonly [Omit<Fault, 'match'>, requests: number][] = [
  [{ drop: true }, 1],
  [{ drop: true }, 10],
  [{ drop: 'answer' }, 1],
  [{ drop: 'answer' }, 10],
  [{ status: 500, body: { status: 500 } }, 2],
  [{ status: 502, body: 'Bad Gateway' }, 1],
  [{ refuse: 214 }, 1],
  [{ delay: 300 }, 1],
];

test('200 comments under drops, errors and reloads stand on the server once each, in order', async () => {
  let seed = 7;
  const random = (below: number) => (seed = (seed * 48271) % 0x7fffffff) % below;
  const { page, space } = await openApp({ as: 'admin', at: AT, clock: true });
  const former = await storedOn(space);

  for (let from = 1; from < 400; from += 5 + random(10)) {
    const [trouble, requests] = TROUBLES[random(TROUBLES.length)]!;
    await space.setFaults({ match: 'POST /nrs/comment', from, to: from + requests - 1, ...trouble });
    from += requests;
  }
  const refused = 'Not <b>this</b> one';
  let toRefuse: Route | undefined;
  await page.route('**/nrs/comment', async (route) => {
    if (route.request().postData()?.includes(refused)) toRefuse = route;
    else await route.fallback();
  });

  const texts = Array.from({ length: 200 }, (_, index) => `Remark ${index}.`);
  const reload = async () => {
    await page.reload();
    await showComments(page);
  };
  await reload();
  for (let written = 0; written < texts.length;) {
    const burst = texts.slice(written, written + 1 + random(8));
    await write(page, ...burst);
    written += burst.length;
    if (!random(8)) await reload();
    if (random(2)) await page.clock.fastForward(random(70_000));
  }
  await page.getByLabel('Write a comment').fill(refused);
  await page.keyboard.press('Enter');
  await write(page, 'The last one');

  // Each quarter within the limit of one wait: a slow server takes minutes for all.
  for (const text of [texts[49]!, texts[99]!, texts[149]!, texts[199]!]) {
    await passTimeUntil(page, async () => (await storedOn(space)).includes(text));
  }
  await passTimeUntil(page, async () => Boolean(toRefuse));
  await toRefuse!.fulfill({ status: 403, json: { status: 403 } });
  await page.getByText(`Not saved: “${refused}”`).waitFor();
  await passTimeUntil(page, async () => (await storedOn(space)).includes('The last one'));
  await expect.poll(() => storedOn(space)).toEqual([...former, ...texts, 'The last one']);
  expect((await sentTo(space)).length, 'requests, with those that had to be repeated').toBeGreaterThan(260);
}, 900_000);

test('what was written while the socket was cut arrives, also when the first request for it fails', async () => {
  const { page, space, errors } = await openApp({ as: 'orlova', at: AT });
  const replays = async () => (await space.requests('GET /nrs/event/synchronization')).map(({ status }) => status);
  await expect.poll(replays).toContain(200);
  await showComments(page);
  // A list that is still being read would bring the comment by itself.
  await waitUntilQuiet(page);
  await expect.poll(async () => (await space.requests('GET /platform/eventstorage/event'))[0]?.status).toBe(200);
  expect(errors).toEqual([]);

  const admin = await connect(space.url, 'admin');
  const [task] = await admin.read('/task?limit=1');
  await space.setFaults(
    { match: 'POST /nrs/comment', closeSockets: true },
    { match: 'GET /nrs/event/synchronization', to: 4, status: 503 },
  );
  await admin.send('POST', '/nrs/comment', { parentId: task!.id, parentType: 'task', text: 'Scaffold is up' });
  await page.getByText('Scaffold is up').waitFor();
  await expect.poll(async () => (await replays()).slice(-2)).toEqual([503, 200]);
});
