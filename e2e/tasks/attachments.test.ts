import { Buffer } from 'node:buffer';
import { readFile } from 'node:fs/promises';
import { resolve } from 'node:path';
import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { type Connection, connect } from '../../local/server/http/connect.ts';
import { makeZip } from '../../local/server/reports/makeZip.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects } from '../../local/server/sample/places.ts';
import { findHardToHit } from '../steps/findHardToHit.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp, Space } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { holdBack, waitUntilQuiet } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { openTaskTab } from '../steps/openTaskTab.ts';
import { addressOf, answer, notice } from '../steps/projectPages.ts';

interface StoredFile {
  originalName: string;
  owner: string;
  uploadDate: number;
  urlToFile: string;
}

const FOLDER = addressOf('project-psd', projects.sectionA, 'АР — архитектурные решения');
const FILES = addressOf('project-attachments', projects.sectionA);
const TASK = idOf('task 10');
const [PDF, SHEET, PHOTO] = ['Акт скрытых работ № 14.pdf', 'Ведомость гидроизоляции.xlsx', 'Мастика, слой 2.png'];
const TOO_MUCH = 301 * 1024 * 1024;
const midnight = new Date().setHours(0, 0, 0, 0);
const TODAY = `button.kdp-day-item >> nth=${new Date().getDate() - 1}`;

/** The rows to tap in the popup, what to pick there, and which files pass. */
const FILTERS: readonly (readonly [rows: string, pick: string, passes: (file: StoredFile) => boolean])[] = [
  ['Time / Date of upload from', TODAY, ({ uploadDate }) => uploadDate >= midnight],
  ['Time / Date of upload to', TODAY, () => true],
  ['Author', 'text=James Clarke', ({ owner }) => owner === idOf('clarke@inspect.example')],
  ['Format', 'text=Documents', ({ originalName }) => /\.(pdf|xlsx)$/.test(originalName)],
];

const files = (page: Page) => page.locator('.attachment-row.is-attach');
const row = (page: Page, name: string) =>
  page.locator('.attachment-row').filter({ has: page.getByText(name, { exact: true }) });
const names = (page: Page) => expect.poll(() => files(page).locator('.attachment-name').allTextContents());
const readFiles = async (page: Page, server: Connection) => {
  const ids = await files(page).evaluateAll((rows) => rows.map((each) => (each as HTMLElement).dataset.id!));
  const found = await server.read<(StoredFile & { id: string })[]>(`/attachment?ids=${ids.join()}`);
  return found.toSorted((a, b) => ids.indexOf(a.id) - ids.indexOf(b.id));
};

const openMenu = (page: Page, name: string) => tap(row(page, name).locator('.context-menu-btn button'));

async function choose(page: Page, name: string, action: string): Promise<void> {
  await openMenu(page, name);
  await page.locator(`[role=menuitem][data-action=${action}]`).click();
}

async function filter(page: Page, rows: string, pick: string): Promise<void> {
  await tap(page.locator('.filter-add'));
  const popup = page.locator('.page-filter-popup');
  const path = rows.split(' / ');
  for (const name of path) await tap(popup.getByRole('button', { name }));
  await tap(popup.locator('.value-getter').locator(pick));
  for (let level = 0; level <= path.length; level++) await tap(popup.locator('.apply-me'));
}

/** The archive that the server should make of the listed files, byte for byte. */
async function packListed(page: Page, server: Connection, space: Space): Promise<Uint8Array> {
  const listed = await readFiles(page, server);
  return makeZip(
    await Promise.all(
      listed.map(async ({ originalName: name, urlToFile }) => {
        const answered = await fetch(`${space.url}/storage/${urlToFile}`);
        return { name, content: new Uint8Array(await answered.arrayBuffer()) };
      }),
    ),
  );
}

test('the files of a project are searched, filtered, opened and downloaded together', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: FOLDER, width: 1440 });
  const server = await connect(space.url, 'orlova');
  const change = (type: string, id: string, path: string, value: unknown) =>
    server.send('PATCH', `/nrs/${type}`, { ids: [id], patch: [{ op: 'add', path, value }] });
  await change('attachment', idOf(`file ${PHOTO}`), '/uploadDate', Date.now());
  await tap(page.locator('.do-go-to-attaches'));
  await row(page, PHOTO).waitFor();
  await change('task', TASK, '/title', 'A & B');
  await row(page, 'A & B').waitFor();

  expect([...(await findSerious(page, 'html')), ...(await findHardToHit(page, 'html'))]).toEqual([]);

  const all = await readFiles(page, server);
  for (const [rows, pick, passes] of FILTERS) {
    await filter(page, rows, pick);
    await names(page).toEqual(all.filter(passes).map(({ originalName }) => originalName));
    if (!pick.includes('Documents')) await tap(page.locator('.filter-label-remove'));
  }
  const download = page.waitForEvent('download');
  await tap(page.locator('.btn-attach-download'));
  expect((await readFile(await (await download).path())).equals(await packListed(page, server, space))).toBe(true);

  await page.locator('.page-task-attachments .search-field').fill('ГИДРО');
  await names(page).toEqual([SHEET]);
  await change('attachment', idOf(`file ${SHEET}`), '/fileSize', TOO_MUCH);
  await rest(page);
  await expect
    .poll(async () => {
      await tap(page.locator('.btn-attach-download'));
      return notice(page, 'more than 300 MB').count();
    })
    .toBe(1);

  await page.locator('.page-task-attachments .search-field').fill('скрытых');
  await names(page).toEqual([PDF]);
  const outside = page.context().waitForEvent('request', (request) => decodeURI(request.url()).endsWith(PDF));
  await tap(row(page, PDF));
  await outside;
  await page.goBack();
  await rest(page);
  await tap(page.locator('.page-task-attachments .back-action'));
  await page.locator('.page-project-psd').getByText('Узлы и детали').waitFor();
});

test('files are archived by whoever may, and the archive shows them', async () => {
  const { page, space } = await openApp({ as: 'petrov', at: FILES, locale: 'ru', width: 390, touch: true });
  await row(page, PHOTO).waitFor();
  await rest(page);
  expect([...(await findSerious(page, 'html')), ...(await findHardToHit(page, 'html'))]).toEqual([]);
  const question = answer(page);
  await openMenu(page, PHOTO);
  // A new file moves all rows below it, also while the menu is open.
  const colleague = await connect(space.url, 'orlova');
  const place = `originalName=new.png&parentId=${TASK}&parentType=task`;
  await colleague.send('PUT', `/nrs/attachment?${place}`, { file: 'data:image/png;base64,AAAA' });
  await row(page, 'new.png').waitFor();
  await page.locator('[role=menuitem][data-action=archive]').click();
  expect(await question).toBe(`Архивировать файл?\n\n${PHOTO}`);
  await row(page, PHOTO).waitFor({ state: 'detached' });
  await tap(page.locator('.edit-list'));
  await tap(row(page, PDF).locator('.btn-delete'), { force: true });
  await notice(page, 'нет прав на удаление').waitFor();
  await expect.poll(() => space.requests('DELETE /nrs/attachment')).toHaveLength(1);

  const { page: archive } = await openApp({ as: 'orlova', at: FILES, space, stored: { 'store-mode': 'restoreMode' } });
  await row(archive, PHOTO).getByText('Deleted by: Игорь Петров').waitFor();
  await expect.poll(() => archive.locator('.attachments-container .n-top-content button:visible').count()).toBe(0);
});

test('a long list grows by 50 rows', async () => {
  const { page } = await openApp({
    as: 'orlova',
    space: new Space({ isBusy: true }),
    at: addressOf('project-attachments', projects.riverside),
  });
  const rows = page.locator('.attachment-row');
  await expect.poll(() => rows.count()).toBe(50);
  await tap(page.locator('.do-show-more'));
  await expect.poll(() => rows.count()).toBe(100);
});

test("a task's own list: a file and a photo arrive, a third is cancelled on its way", async () => {
  const { page, space } = await openApp({ as: 'orlova', at: `#/gallery/section=attachments/task-id=${TASK}` });
  const server = await connect(space.url, 'orlova');
  await row(page, PDF).waitFor();
  // The rights may arrive after the rows.
  await waitUntilQuiet(page);
  const uploads = await holdBack(page, /nrs\/attachment\?.*originalName/);
  const pick = (name: string) =>
    page
      .locator('.push-attachment-file input')
      .setInputFiles({ name, mimeType: 'text/plain', buffer: Buffer.from(name) });
  await pick('A & B.txt');
  await tap(page.locator('.push-attachment-camera'));
  await tap(page.locator('.create-photo'));
  await tap(page.locator('.continue'));
  await row(page, 'A & B.txt').and(page.locator('.attach-state-upload')).waitFor();
  await pick('Wrong.txt');
  await row(page, 'Wrong.txt').waitFor();
  const question = answer(page);
  await choose(page, 'Wrong.txt', 'archive');
  expect(await question).toBe('Archive attachment?\n\nWrong.txt');
  await row(page, 'Wrong.txt').waitFor({ state: 'detached' });

  uploads.release();
  await expect.poll(() => page.locator('.attach-state-upload').count()).toBe(0);
  // They travel side by side.
  const newest = async () => (await readFiles(page, server)).slice(0, 2).map(({ originalName }) => originalName);
  await expect
    .poll(async () => (await newest()).sort())
    .toEqual(['A & B.txt', expect.stringMatching(/^photo-.*\.jpeg$/)]);
  await expect.poll(() => space.requests('PUT /nrs/attachment')).toHaveLength(2);
});

test('a dragged photo can be dropped only where it is taken, and the pointer tells it', async () => {
  const { page } = await openApp({ as: 'orlova', at: `#/edit-task/task-id=${TASK}` });
  const devTools = await page.context().newCDPSession(page);
  const data = { items: [], files: [resolve('pictures/plan.png')], dragOperationsMask: 1 };
  const drag = async (type: 'dragEnter' | 'dragOver' | 'drop', place: Locator, down = 0.5) => {
    const { x, y, width, height } = (await place.boundingBox())!;
    await devTools.send('Input.dispatchDragEvent', { type, x: x + width / 2, y: y + height * down, data });
  };
  await page.evaluate(() => {
    document.addEventListener('dragover', ({ dataTransfer }) => (document.title = dataTransfer!.dropEffect));
  });
  const dragOver = async (place: Locator, down?: number) => {
    for (const type of ['dragEnter', 'dragOver'] as const) await drag(type, place, down);
    return page.title();
  };

  const dialog = page.getByRole('dialog');
  await openTaskTab(page, 'Files');
  const button = dialog.getByText('Upload file');
  await button.waitFor();
  await rest(page);
  expect(await dragOver(dialog, 0.9)).toBe('none');
  expect(await dragOver(button)).toBe('copy');
  await drag('drop', button);
  await dialog.getByText('plan.png').waitFor();

  await goTo(page, FOLDER);
  await rest(page);
  expect(await dragOver(page.locator('.page-project-psd'), 0.9)).toBe('copy');
  expect(await dragOver(page.getByText('Узлы и детали')), 'it would not go to that folder').toBe('none');

  await goTo(page, addressOf('project-works', projects.house1));
  const schedules = page.locator('.import-elements-button');
  await schedules.waitFor();
  await rest(page);
  expect(await dragOver(schedules)).toBe('copy');
  await drag('drop', schedules);
  await notice(page, 'Only MPP and XML').waitFor();
});
