/*
 * Follows files from the moment they are added until they are stored on the server, for tasks,
 * forms and the camera page. The tests change the network, the clock and the faults of a simulated
 * phone or server, then compare what the page shows with what a separate connection reads. Most
 * waits depend on order: copies have to exist before a restart, and faults have to be set before
 * the upload that they concern. Where the clock is under control, passTimeUntil moves it on until
 * the server or the page has reached the wanted state.
 */
import { Buffer } from 'node:buffer';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect, type Connection } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects } from '../../local/server/sample/places.ts';
import { makePhoto } from '../../src/kernel/device/makePhoto.testing.ts';
import { awaitSync, setFlightMode } from '../steps/flightMode.ts';
import { Colleague, instanceId, listOf, pressSave, row, saveButton } from '../steps/formPages.ts';
import { openApp, type Space } from '../steps/journey.ts';
import { goTo, hashOf } from '../steps/loginPage.ts';
import { holdBack } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { openTaskTab } from '../steps/openTaskTab.ts';
import { passTimeUntil } from '../steps/passTimeUntil.ts';
import { addressOf, notice } from '../steps/projectPages.ts';

const ISSUES = addressOf('project-remarks', projects.sectionB);
const TITLE = 'Нет перил';
/** A name that could break an address, and that two different files share. */
const NAME = 'a&b #1 50%.jpg';
const PNG = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
);
/** The queue lets changes go first, and waits longer after each failure. */
const PATIENCE = { timeout: 90_000 };

/**
 * Each evaluate call runs by itself in the page, so the camera test keeps its tracks in a global
 * that later calls can read.
 */
declare global {
  /** What the app was given of the camera. */
  var cameraTracks: MediaStreamTrack[] | undefined;
}

interface StoredFile {
  originalName: string;
  urlToFile: string;
  latitude?: number;
  longitude?: number;
}

/**
 * Looks the id up by title in the phone's own database, so it works in flight mode and again after
 * each restart. Without a task of that title it throws.
 */
async function openTask(page: Page): Promise<void> {
  const id = await page.evaluate(async (title) => {
    const tasks = await globalThis.localPhone!.realmDatabase.read({ type: 'task', query: [] });
    return String(tasks.find((task) => task.title === title)!.id);
  }, TITLE);
  await goTo(page, `#/edit-task/task-id=${id}`);
  await openTaskTab(page, 'Files');
}

/**
 * Waits until the menu is gone, so that the next call can't press an item of the menu that is
 * closing.
 */
async function add(page: Page, way: 'Take a photo' | 'Upload'): Promise<void> {
  await tap(page.getByText('Upload file'));
  await page.getByRole('menuitem', { name: way, exact: true }).click();
  await page.getByRole('menu').waitFor({ state: 'detached' });
}

/**
 * Picks the files one by one, all under the same name, so only their contents tell them apart.
 */
async function pick(page: Page, ...contents: string[]): Promise<void> {
  for (const content of contents) {
    // The wait for the file chooser begins before the click that opens it, as the event could
    // otherwise pass unnoticed.
    const picker = page.waitForEvent('filechooser');
    await add(page, 'Upload');
    await (await picker).setFiles([{ name: NAME, mimeType: 'image/jpeg', buffer: Buffer.from(content) }]);
  }
}

/** What was uploaded to the server, unlike the sample's photos. */
async function readFiles(space: Space, { token }: Connection): Promise<StoredFile[]> {
  const answer = await fetch(`${space.url}/nrs/attachment`, { headers: { 'x-auth-token': token } });
  return ((await answer.json()) as StoredFile[]).filter(({ urlToFile }) => urlToFile?.startsWith('attachments/'));
}

const download = async (space: Space, { urlToFile }: StoredFile): Promise<Buffer> =>
  Buffer.from(await (await fetch(`${space.url}/storage/${urlToFile}`)).arrayBuffer());

/** Counts the files in one of the app's folders on the phone, without those that are still being written. */
const countCopies = (page: Page, folder: string) =>
  page.evaluate(async (name) => {
    const { files } = globalThis.localPhone!;
    const entries = await files.list(`${files.dataFolder}Tarnell/${name}`);
    return entries.filter((entry) => !entry.name.endsWith('.part')).length;
  }, folder);

/**
 * A file that has yet to be sent shows one ring, so the count rises with each file added and is 0
 * once they have all arrived.
 */
const rings = (page: Page) => page.getByRole('dialog').getByRole('progressbar');

test('photos and files added without a network arrive once, though the phone is killed with them, and between an upload and its answer', async () => {
  const { page, space } = await openApp({ as: 'orlova', phone: true, clock: true });
  const user = await connect(space.url, 'orlova');
  await awaitSync(page);
  await setFlightMode(page, true);
  // A phone that is killed in its first half minute loses its lists, and its start ends on a page that says so.
  await page.evaluate(() => globalThis.localPhone!.storage!.writeAll());
  await goTo(page, ISSUES);
  await page.locator('.big-blue-btn').last().waitFor();
  await rest(page);
  await tap(page.locator('.big-blue-btn').last());
  await page.getByRole('textbox', { name: 'Name', exact: true }).fill(TITLE);
  await page.getByRole('button', { name: 'Create and open' }).click();
  await openTaskTab(page, 'Files');
  // The ring of the first photo has to appear before the second photo is asked for.
  for (const count of [1, 2]) {
    await add(page, 'Take a photo');
    await expect.poll(() => rings(page).count()).toBe(count);
  }
  await pick(page, 'first', 'second');
  await expect.poll(() => rings(page).count()).toBe(4);
  // A picked file can be read only by the page that it was picked on, until it is copied.
  await expect.poll(() => countCopies(page, 'uploads')).toBe(4);
  // Notes the sizes of the photos in the album before the restarts. They are compared with the
  // sizes on the server at the end, since both photos can't be told apart by a known text as the
  // picked files can.
  const photos = await page.evaluate(async () => {
    const { files } = globalThis.localPhone!;
    const sizes = (await files.list(`${files.storageFolder}album`)).map(({ nativeUrl }) => files.getRecord(nativeUrl));
    return (await Promise.all(sizes)).map(({ size }) => size);
  });

  // On another floor, the camera covers the app at once, and the phone needs its memory.
  const nextFloor = addressOf('project-remarks', projects.sectionA);
  await goTo(page, nextFloor);
  await page.evaluate(() => globalThis.localPhone!.raise('pause'));
  const readLastPage = () =>
    page.evaluate(() => {
      const { files } = globalThis.localPhone!;
      return files.readText(`${files.dataFolder}last-page.text`);
    });
  // The kill has to wait until the address is written, or the restart could open another page. The
  // first character of the address is left out of the comparison.
  await expect.poll(readLastPage, { timeout: 5000 }).toContain(nextFloor.slice(1));
  await page.evaluate(async () => {
    await globalThis.localPhone!.kill();
    globalThis.localPhone!.storage!.goBack(600_000);
  });
  await page.reload();
  await page.locator('.page-project-remarks:visible').waitFor();
  expect(await hashOf(page)).toBe(nextFloor);
  await openTask(page);
  // Two photos and two picked files are still waiting after the kill, and the server has none of
  // them.
  await expect.poll(() => rings(page).count()).toBe(4);
  await expect.poll(() => readFiles(space, user)).toEqual([]);
  await tap(page.getByText('IMG_0001.jpg'));
  const opened = page.locator('.page-attachment-preview .canvas-container img');
  // The natural width of an image is 0 until it is loaded, so 1741 shows that the photo opens
  // while flight mode is still on.
  await expect.poll(() => opened.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(1741);
  await tap(page.locator('.btn-close-attachment'));
  await expect.poll(() => rings(page).count()).toBe(4);

  // The fault is stored for the next start: the phone stops at its second upload, when the file
  // has gone out but its answer has not been dealt with.
  await page.evaluate(() => {
    const faults = [{ operation: 'upload', nth: 2, stop: 'after' }];
    sessionStorage.setItem('local-phone', JSON.stringify({ faults }));
    // Nothing may leave before the restart, however long that takes.
    return globalThis.localPhone!.kill();
  });
  await setFlightMode(page, false);
  await page.reload();
  // The server may announce the second file before it answers, and the third one leaves then.
  await passTimeUntil(page, async () => (await readFiles(space, user)).length > 1);
  // The reload has to wait for the stop, or it could interrupt the upload at some other point.
  await page.evaluate(() => globalThis.localPhone!.faults.stopped);
  await page.reload();
  await openTask(page);
  await passTimeUntil(page, async () => (await readFiles(space, user)).length === 4);
  await expect.poll(() => rings(page).count()).toBe(0);

  // Reads the list again after the last ring is gone. A file that was sent twice would make the
  // two texts or the two photos below too many.
  const stored = await readFiles(space, user);
  const contents = await Promise.all(stored.map((file) => download(space, file)));
  const named = contents.filter((_, index) => stored[index]!.originalName === NAME).map(String);
  expect(named.sort()).toEqual(['first', 'second']);
  // The picked files hold 5 and 6 bytes, "first" and "second", so whatever is longer than 6 is a
  // photo.
  const taken = stored.map((file, index) => ({ file, size: contents[index]!.length })).filter(({ size }) => size > 6);
  expect(taken).toHaveLength(photos.length);
  // Sets leave the order of arrival out of the comparison. They would also hide a repeated size,
  // which is why the number of photos is checked first.
  expect(new Set(taken.map(({ size }) => size))).toEqual(new Set(photos));
  for (const { file } of taken) expect(file).toMatchObject({ latitude: 55.7512, longitude: 37.6184 });

  // The sent copies become those of the attachments.
  await expect.poll(() => countCopies(page, 'attachments')).toBe(4);
  await setFlightMode(page, true);
  const shown = page.getByRole('img', { name: 'IMG_0001.jpg' });
  await expect.poll(() => shown.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(1741);
  // Flight mode is on again, and a blob address is made from data that the page already holds, so
  // the picture doesn't come from the server.
  await expect.poll(() => shown.getAttribute('src')).toMatch(/^blob:/);
});

// Two users have the same task open on one server: the first drops the files, and the second shows
// when they become visible to others. Both pages have a clock of their own, which has to be moved
// on separately.
test('three files dropped on a task are sent two at a time, and a photo keeps the place where it was taken', async () => {
  const at = `#/edit-task/task-id=${idOf('task 0')}`;
  const { page, space } = await openApp({ as: 'orlova', at, clock: true });
  const { page: colleague } = await openApp({ as: 'petrov', at, space, clock: true });
  const user = await connect(space.url, 'orlova');
  for (const window of [page, colleague]) await window.getByRole('tab', { name: 'Files', exact: true }).click();
  const zone = page.getByRole('button', { name: 'Upload file' });
  await zone.waitFor();
  // Only plain values can be handed to the page, so the photo travels as base64 text and becomes
  // bytes again there.
  const photo = Buffer.from(await makePhoto('S', 'W').arrayBuffer()).toString('base64');
  // A number stands for a file of that many zero bytes, and a text for base64 contents, so ''
  // gives an empty file. Large files are thus built in the page and needn't be sent to it.
  const drop = (files: Record<string, string | number>) =>
    zone.evaluate((place, wanted) => {
      const dataTransfer = new DataTransfer();
      for (const [name, content] of Object.entries(wanted)) {
        const bytes =
          typeof content === 'number'
            ? new Uint8Array(content)
            : Uint8Array.from(atob(content), (letter) => letter.charCodeAt(0));
        dataTransfer.items.add(new File([bytes], name, { type: name.endsWith('.jpg') ? 'image/jpeg' : '' }));
      }
      place.dispatchEvent(new DragEvent('drop', { dataTransfer, bubbles: true, cancelable: true }));
    }, files);

  // 50 * 1024 ** 2 + 1 is 52,428,801 bytes, one more than 50 MB, so the file is just too large.
  await drop({ 'large.pdf': 50 * 1024 ** 2 + 1 });
  await notice(page, '50 MB').waitFor();

  // Has to be in place before the drop, or the first uploads could get through.
  const uploads = await holdBack(page, /\/nrs\/attachment\?.*originalName/);
  await drop({ 'south.jpg': photo, 'a.pdf': '', 'b.pdf': '' });
  await expect.poll(() => rings(page).count()).toBe(3);
  await passTimeUntil(page, async () => uploads.count > 1);
  // Two uploads are held by now. Another 30 seconds give the third file time to leave, and the
  // count has to stay at 2 while neither of the others is answered.
  await page.clock.fastForward(30_000);
  await rest(page);
  expect(uploads.count).toBe(2);
  await expect.poll(() => colleague.getByText('south.jpg').count()).toBe(0);
  uploads.release();
  await passTimeUntil(page, async () => (await readFiles(space, user)).length === 3);
  await passTimeUntil(colleague, async () => (await colleague.getByText(/^(south\.jpg|a\.pdf|b\.pdf)$/).count()) === 3);
  await passTimeUntil(page, async () => !(await rings(page).count()));
  const stored = await readFiles(space, user);
  expect(stored.map(({ originalName }) => originalName).sort()).toEqual(['a.pdf', 'b.pdf', 'south.jpg']);
  // The photo was made with S and W, so both its coordinates are negative. The two empty files
  // have no latitude, and find passes over them.
  expect(stored.find(({ latitude }) => latitude)).toMatchObject({ latitude: -55.76, longitude: -37.5 });

  await space.setFaults({ match: 'PUT /nrs/attachment', status: 413, body: {} });
  await drop({ 'c.pdf': '' });
  await passTimeUntil(page, async () => (await page.getByText('The server has refused the file').count()) === 1);
  await space.clearFaults();
  // The file is dropped only once. When the server accepts uploads again, it has to arrive as the
  // fourth without being added anew, and its message has to go.
  await passTimeUntil(page, async () => (await readFiles(space, user)).length === 4);
  await page.getByText('The server has refused the file').waitFor({ state: 'detached' });
});

// Fills a form in flight mode over two sessions, lets another connection change the same field,
// and then goes online. The ids kept in the form have to match the documents on the server, and
// the other entry has to survive.
test('the files of a form reach the server under the ids that the form has kept, beside those of a colleague', async () => {
  const form = instanceId('concrete-pour', 3);
  const { page, space } = await openApp({ as: 'orlova', phone: true, clock: true, at: listOf('concrete-pour') });
  const user = await connect(space.url, 'orlova');
  const colleague = new Colleague(space, 'orlova');
  const readIds = async () => (await user.read<{ id: string }[]>('/document')).map(({ id }) => id);
  // Taken before anything is added, so that arrived can tell the new documents from those that
  // were there.
  const former = await readIds();
  const arrived = async () => (await readIds()).filter((id) => !former.includes(id)).sort();
  const open = async () => {
    await row(page, 'Лестничный марш').click();
    await page.getByText('Add files').waitFor();
  };
  const save = async () => {
    await pressSave(page);
    await saveButton(page).waitFor({ state: 'detached' });
  };
  // Each file gets the same PNG bytes and the same type, whatever its name. The refusal of
  // virus.exe can therefore rest only on the name.
  const drop = (...names: string[]) =>
    page
      .locator('fieldset input[type=file]')
      .setInputFiles(names.map((name) => ({ name, mimeType: 'image/png', buffer: PNG })));
  const files = page.locator('fieldset').filter({ hasText: 'Фотографии' });
  await awaitSync(page);
  await open();
  await setFlightMode(page, true);
  await drop('virus.exe');
  await page.getByText('Unsupported file type').waitFor();
  await drop(...Array.from({ length: 10 }, (_, number) => `${number}.png`));
  await page.getByText('You can upload only 9 files').waitFor();
  await drop('act.png', 'scheme.png', 'report.pdf');
  // Exactly three copies also show that none of the ten files from the refused drop was kept.
  await expect.poll(() => countCopies(page, 'uploads')).toBe(3);
  await rest(page);
  await save();

  await page.reload();
  await open();
  await files.getByText('report.pdf').waitFor();
  // The two pictures have an image each, while report.pdf shows only its name.
  await expect.poll(() => files.locator('img').count()).toBe(2);
  await drop('photo.png');
  await expect.poll(() => countCopies(page, 'uploads')).toBe(4);
  await rest(page);
  await save();

  // The phone hears of it only after it has sent its own.
  const plan = { id: 'others', name: 'plan.pdf', originalFileName: 'plan.pdf', url: 'plan.pdf', status: 'UPLOADED' };
  // Replaces the whole list of photos on the server with the single plan, while the phone still
  // holds four files that it has not sent.
  await colleague.change('/form-instances', form, { path: '/data/photos', value: [plan] });
  await setFlightMode(page, false);
  await passTimeUntil(page, async () => (await arrived()).length === 4);
  // An entry of the list is either an id or an object with an id. Both are reduced to sorted ids,
  // and a form without photos gives undefined, so that the poll goes on.
  const kept = async () => {
    const photos = (await colleague.read(form)).data.photos as (string | { id: string })[];
    return photos?.map((photo) => (typeof photo === 'string' ? photo : photo.id)).sort();
  };
  // The order counts here: the ids of the four files are sorted, and "others" is put after them,
  // so it has to sort last in the form too.
  await expect.poll(kept, PATIENCE).toEqual([...(await arrived()), plan.id]);
  await expect.poll(() => files.getByRole('progressbar').count()).toBe(0);

  const picture = page.getByRole('img', { name: 'act.png' });
  await picture.scrollIntoViewIfNeeded();
  // The touch below goes to fixed coordinates, so the page has to be still before the place of the
  // picture is measured.
  await rest(page);
  const { x, y } = (await picture.boundingBox())!;
  const finger = await page.context().newCDPSession(page);
  // The finger stays down until Delete appears and is lifted only then, which a plain tap can't
  // do.
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 20, y: y + 20 }] });
  await page.getByText('Delete', { exact: true }).waitFor();
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await rest(page);
  await tap(page.getByText('Delete', { exact: true }));
  await save();
  // Four files and the plan made five entries, so four remain after one is deleted.
  await expect.poll(kept, PATIENCE).toHaveLength(4);
});

test('the camera page takes a photo, and leaves the camera free', async () => {
  const { page } = await openApp({ as: 'orlova', at: '#gallery/camera' });
  const open = () => page.getByText('Use the camera').click();
  const press = (name: string) => tap(page.locator('.page-camera-desktop').getByRole('button', { name }));
  /** How many tracks of the camera are still live. */
  const live = () =>
    page.evaluate(() => globalThis.cameraTracks!.filter((track) => track.readyState === 'live').length);
  // Wraps the camera request before the page first uses it, so that the tracks of each stream it
  // receives are recorded. The bind is needed because getUserMedia fails when it is called without
  // its mediaDevices object.
  await page.evaluate(() => {
    const tracks: MediaStreamTrack[] = (globalThis.cameraTracks = []);
    const ask = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
    navigator.mediaDevices.getUserMedia = async (wanted) => {
      const stream = await ask(wanted);
      tracks.push(...stream.getTracks());
      return stream;
    };
  });

  await open();
  await press('Photo');
  await press('Retake');
  await press('Photo');
  // The camera was in use before and after Retake, yet only one track may be live: one that was
  // replaced has to be stopped.
  await expect.poll(() => live()).toBe(1);
  await press('Continue');
  const photo = page.getByRole('img', { name: 'The photo' });
  await expect.poll(() => photo.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(1920);
  await expect.poll(() => live()).toBe(0);

  // Leaving without a photo is the other way out, and has to free the camera as well.
  await open();
  await press('Back');
  await page.getByText('No photo was taken').waitFor();
  await expect.poll(live).toBe(0);

  // Replaces the wrapper with a request that fails in the way a browser reports a refused
  // permission.
  await page.evaluate(() => {
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotAllowedError'));
  });
  await open();
  await page.getByText("Can't access camera").waitFor();
});
