/*
 * Plays a phone user who downloads plans from a project's list and later reads them without a
 * connection. The first test chooses plans, cuts the connection and opens their sheets; the second
 * breaks downloads, restarts the app and replaces a stored sheet on the server. Both read the same
 * rows and counters through small locator helpers. Faults are set before the tap or reload that is
 * to meet them, or the download could finish first.
 */
import { createHash } from 'node:crypto';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects, sheets } from '../../local/server/sample/places.ts';
import { findHardToHit } from '../steps/findHardToHit.ts';
import { findSerious } from '../steps/findSerious.ts';
import { awaitSync, setFlightMode } from '../steps/flightMode.ts';
import { openApp } from '../steps/journey.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { awaitSheet } from '../steps/planEditor.ts';
import { addressOf, notice } from '../steps/projectPages.ts';
import { goTo } from '../steps/loginPage.ts';

const FLOOR = 'План 1 этажа';
const FACADE = 'Фасад 1–12';
const SLAB = 'Опалубка плиты на отм. +3.000';
const LIST_PAGE = '.page-project-all-psd';
const LIST = addressOf('project-all-psd', projects.sectionA);

const row = (page: Page, name: string) => page.locator('.all-psd-container .def-item').filter({ hasText: name });
const progress = (page: Page, name: string) =>
  expect.poll(() => row(page, name).locator('.plan-download-progress').textContent());
/** All plans, those on the phone, and the others. */
const counts = (page: Page) =>
  expect.poll(() =>
    page
      .locator('.psd-filter .count-indicator')
      .allTextContents()
      .then((texts) => texts.join(' ')),
  );
/**
 * Takes the last segment of the ancestry: one that ends in /p7:PLAN gives p7. Any other ending
 * makes the match null, and the test stops here with an error.
 */
const planIdOf = ({ ancestry }: { ancestry?: string }) => /([^/]+):PLAN$/.exec(ancestry!)![1]!;
const openSheet = (page: Page, sheet: { id: string; ancestry?: string }) =>
  goTo(page, `#/editor/pl=${planIdOf(sheet)}/st=${sheet.id}`);

test('plans are chosen from the list, and then open without a connection', async () => {
  const at = addressOf('project-psd', projects.sectionA);
  const { page, space } = await openApp({ locale: 'ru', as: 'admin', phone: true, at });
  await awaitSync(page);
  await rest(page);
  await tap(page.locator('.do-go-to-all-psd'));
  await counts(page).toBe('4 0 4');
  await tap(page.locator('.download'));
  await notice(page, 'Не выбрано ни одного документа').waitFor();
  // The search below hides this row, yet its tick must survive: the download that starts from the
  // filtered list still has to take both plans, so the counters go from 4 0 4 to 4 2 2.
  await tap(row(page, FLOOR));
  const search = page.locator(`${LIST_PAGE} .search-field`);
  await search.fill('фасад');
  await row(page, FLOOR).waitFor({ state: 'detached' });
  await tap(row(page, FACADE).locator('input'));
  await tap(page.locator('.download'));
  await search.fill('');
  await counts(page).toBe('4 2 2');
  expect([await findSerious(page, LIST_PAGE), await findHardToHit(page, LIST_PAGE)]).toEqual([[], []]);
  await tap(page.locator('.state-on-device'));
  await expect
    .poll(() => page.locator('.all-psd-container .def-title:visible > span:last-of-type').allTextContents())
    .toEqual(['АР — архитектурные решения', FLOOR, FACADE]);

  // The connection is cut before the reload, so the counters and sheets below can come from
  // nothing but what the phone has kept.
  await setFlightMode(page, true);
  await page.reload();
  await counts(page).toBe('4 2 2');
  for (const [sheet, plan] of [
    [sheets.firstFloor, FLOOR],
    [sheets.firstFloorDoors, FLOOR],
    [sheets.facade, FACADE],
  ] as const) {
    await openSheet(page, sheet);
    await expect.poll(() => page.locator('.tq-plan-name').textContent()).toBe(plan);
    await awaitSheet(page);
  }
  // The slab was not chosen, so a notice stands in its place. Once the connection is back, the
  // sheet must load without a new visit.
  await openSheet(page, sheets.slab);
  await notice(page, 'Этого документа нет на устройстве').waitFor();
  await setFlightMode(page, false);
  const manifest = `GET /storage/${String(sheets.slab.urlConverted)}/manifest`;
  await expect.poll(async () => (await space.requests(manifest)).length).toBe(1);
  await awaitSheet(page);

  // Whoever pins a task sees which plans will open.
  await goTo(page, `#/edit-task/task-id=${idOf('task 8')}`);
  await page.getByRole('button', { name: 'Выбрать план' }).click();
  const architecture = page.getByRole('dialog').last().getByText('АР — архитектурные решения');
  await architecture.waitFor();
  await rest(page);
  await architecture.click();
  const kept = page.getByRole('dialog').last().getByRole('button', { name: 'На устройстве' });
  await expect.poll(() => kept.allTextContents()).toEqual([FLOOR, FACADE].map((name) => expect.stringContaining(name)));
});

test('a stopped download goes on after the restart, a plan that lacks a file is not on the phone, and a new version comes by itself', async () => {
  const { page, space } = await openApp({ as: 'admin', phone: true, at: LIST, clock: true });
  await counts(page).toBe('4 0 4');
  await rest(page);
  // The fourth write under /plans/ stops halfway, so the reload meets a plan that is stored in
  // part. The test waits for that stop before it reloads.
  await page.evaluate(() =>
    globalThis.localPhone!.faults.add({ operation: 'write', path: '/plans/', nth: 4, stop: 'halfway' }),
  );
  await tap(row(page, FLOOR));
  await tap(page.locator('.download'));
  await page.evaluate(() => globalThis.localPhone!.faults.stopped);

  // The slab's drawing files are refused, but its manifest is not matched. The slab therefore ends
  // at [0/1] with an error, while the facade from the same download reaches [1/1] and counts as
  // the second plan on the phone.
  await space.setFaults({ match: `GET /storage/${String(sheets.slab.urlConverted)}/html5/*`, refuse: 1 });
  await page.reload();
  await progress(page, FLOOR).toBe('[2/2]');
  await counts(page).toBe('4 1 3');
  await rest(page);
  await tap(row(page, SLAB));
  await tap(row(page, FACADE));
  await tap(page.locator('.download'));
  await row(page, SLAB).locator('.downloading-indicator').waitFor();
  await expect
    .poll(async () => {
      // The test holds the page's clock, so each poll moves it on by five seconds to let the
      // page's timers run until the error shows.
      await page.clock.runFor(5000);
      return row(page, SLAB).locator('.error-indicator').isVisible();
    })
    .toBe(true);
  await progress(page, FACADE).toBe('[1/1]');
  await progress(page, SLAB).toBe('[0/1]');
  await counts(page).toBe('4 2 2');

  // A stored manifest is found by the SHA-512 of its path, whatever follows the hash in the file's
  // name. The hash is made in Node and passed as an argument, since a function sent to the page
  // cannot see the test's variables.
  const isKept = (folder: string) => {
    const name = createHash('sha512').update(`${folder}/manifest.json`).digest('hex');
    return page.evaluate(async (start) => {
      const { files } = globalThis.localPhone!;
      return (await files.list(`${files.dataFolder}Tarnell/plans/`)).some((file) => file.name.startsWith(start));
    }, name);
  };
  await expect.poll(() => isKept(String(sheets.facade.urlConverted))).toBe(true);

  // A colleague uploads a new version: the server converts the plan again.
  const colleague = await connect(space.url, 'admin');
  const change = (type: string, id: string, path: string, value: string) =>
    colleague.send('PATCH', `/nrs/${type}`, { ids: [id], patch: [{ op: 'add', path, value }] });
  const planId = planIdOf(sheets.facade);
  // The new address arrives while the plan is marked UPDATE, and NORMAL closes the conversion. The
  // phone then has to fetch the new version without a tap and drop the old manifest.
  await change('plan', planId, '/status', 'UPDATE');
  await change('sheet', sheets.facade.id, '/urlConverted', 'sheets/facade-new');
  await change('plan', planId, '/status', 'NORMAL');
  await expect.poll(async () => (await space.requests('GET /storage/sheets/facade-new/manifest')).length).toBe(1);
  await progress(page, FACADE).toBe('[1/1]');
  await expect.poll(() => isKept(String(sheets.facade.urlConverted))).toBe(false);
  await expect.poll(() => isKept('sheets/facade-new')).toBe(true);

  // The phone loses the connection before it has anything of the next version, and does not hear of the conversion.
  await space.setFaults({ match: 'GET /storage/sheets/facade-newer/*', status: 503 });
  await change('sheet', sheets.facade.id, '/urlConverted', 'sheets/facade-newer');
  await change('plan', planId, '/version', 'newer');
  // A first request proves that the phone knows the newer address before the connection goes.
  // Repeated attempts may add more, so any number but zero will do.
  await expect.poll(async () => (await space.requests('GET /storage/sheets/facade-newer/manifest')).length).not.toBe(0);
  await setFlightMode(page, true);
  await openSheet(page, sheets.facade);
  await awaitSheet(page);
  const former = page.getByText('Former version of this sheet');
  await former.waitFor();
  await space.clearFaults();
  await setFlightMode(page, false);
  await former.waitFor({ state: 'hidden' });
  await awaitSheet(page);
  // Read once, without polling: when the sheet is drawn and the remark about the former version is
  // gone, the new manifest must already be stored.
  expect(await isKept('sheets/facade-newer')).toBe(true);
});
