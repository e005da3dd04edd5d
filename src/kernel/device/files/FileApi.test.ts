/*
 * Runs the file storage against a local phone whose files live in a database named anew for each
 * test, so that a second start within a test finds the files of the first. The helper records the
 * calls to the start folder "plans" and the release of the app's start in one trace, whose order
 * the tests compare. Operations are awaited through fileAnswer, which yields the callback's
 * arguments as [error, code, result]; code 0 means success, 1 a missing file and -3 a storage that
 * is switched off. The last test stops the phone amid random changes and compares what the next
 * start finds.
 */
import { deleteDB } from 'idb';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { LocalPhone, type PhoneSettings } from '../../../../local/phone/LocalPhone';
import { EventBus } from '../../base/EventBus';
import type { Configuration } from '../../config/Configuration';
import type { PhoneEntry } from '../../bridge/PhoneBridge';
import { makeUseConfig } from '../../config/makeUseConfig';
import { createBrowserStorage } from '../../storage/createBrowserStorage';
import { DeviceBridgeClass } from '../DeviceBridge';
import { FileApiClass } from './FileApi';
import { fileAnswer } from './fileAnswer';
import type { FileCallback } from './FileBackend';
import { MoveFromInternalToCompatibility } from './MoveFromInternalToCompatibility';

const store = createBrowserStorage('file-api-test', sessionStorage);
store.setPrefix('file-api-test-');

let database = '';
beforeEach(() => void (database = `file-api-test-${crypto.randomUUID()}`));
afterEach(async () => {
  globalThis.phoneBridge = undefined;
  store.remove('scc');
  await deleteDB(database);
});

interface Settings extends PhoneSettings {
  enable?: boolean;
  isPhone?: boolean;
}

/** Starts the app's side of the file storage; a second call with the same database is a restart. */
function startFiles({ enable = true, isPhone = true, ...settings }: Settings = {}) {
  const phone = new LocalPhone({ database, ...settings });
  globalThis.phoneBridge = isPhone ? phone : undefined;
  const bus = new EventBus('files');
  const config = { fileApi: { root: 'Files', enable } } as Configuration;
  // The storage reads its settings through a function at each start, so it sees a root that
  // useConfig has changed in this object; the built-in copy is cloned to stay apart from it.
  const useConfig = makeUseConfig({ config, builtIn: structuredClone(config), store, bus, onStart: () => {} });
  const device = new DeviceBridgeClass(
    bus,
    (hook) => hook(),
    () => () => {},
  );
  const trace: string[] = [];
  const files = new FileApiClass(
    () => config.fileApi,
    useConfig,
    device,
    bus,
    () => () => trace.push('released'),
  );
  // Registered before the install, so that the first start makes this folder together with "temp".
  files.addStartFolder(
    'plans',
    (error, code) => trace.push(`plans ${error} ${code}`),
    () => trace.push('plans stopped'),
  );
  device.install();
  files.install();
  const ready = () => new Promise((resolve) => files.onReady(resolve));
  return { phone, files, trace, useConfig, ready };
}

// The stop call comes first even at the very first start, and the release comes last on every
// path, since the app's start waits for it. A switched-off storage still reports ready, with the
// error -3, but makes no folder.
test.each<[string, Settings, object, string[]]>([
  ['makes its folders', {}, { error: false, code: 0, data: '' }, ['plans stopped', 'plans false 0', 'released']],
  [
    'ends with the failure of a folder',
    { faults: [{ path: '/plans', code: 10 }] },
    { error: true, code: 10, data: undefined },
    ['plans stopped', 'plans true 10', 'released'],
  ],
  [
    'ends when it is switched off',
    { enable: false },
    { error: true, code: -3, data: '' },
    ['plans stopped', 'released'],
  ],
])('a start %s', async (_, settings, result, expected) => {
  const { files, trace, ready } = startFiles(settings);
  expect(await ready()).toEqual({ ready: true, ...result });
  expect(trace).toEqual(expected);
  // A start folder that could not be made does not disable the storage: "temp" can still be
  // written.
  const [, code] = await fileAnswer((done) => files.write('temp/a.json', '{}', done));
  expect(code).toBe(settings.enable === false ? -3 : 0);
});

test('a start folder that is registered after the start is made at once', async () => {
  const { files, trace, ready } = startFiles();
  await ready();
  await new Promise<void>((resolve) => files.addStartFolder('late', () => resolve()));
  const [error] = await fileAnswer((done) => files.write('late/a.json', '{}', done));
  expect(error).toBe(false);
  // Only the late folder is made; those already open are not started a second time.
  expect(trace.filter((step) => step.startsWith('plans false'))).toHaveLength(1);
});

test('a browser has no file storage, whatever its configuration says', async () => {
  const { files, useConfig, ready } = startFiles({ isPhone: false });
  // The change reads enable as true, but the restart it causes sets it back to false without a
  // native platform, so the answer stays -3.
  useConfig({ fileApi: { enable: true } });
  expect(await ready()).toMatchObject({ ready: false, error: true });
  expect(await fileAnswer((done) => files.read('x.json', done))).toEqual([true, -3]);
  expect([files.getFilePath('x.json'), files.enable()]).toEqual(['', false]);
});

test('files are found by short, full and native paths, and text and bytes come back as they were', async () => {
  const { files, ready } = startFiles();
  // Asked before the start has ended, so the question is queued and answered later. A missing file
  // is no error: only the code and the result tell it.
  const early = fileAnswer((done) => files.isExist('Files/x.json', done));
  await ready();
  expect(await early).toEqual([false, 1, false]);

  // Holds characters that a stray encoding or decoding step would alter; for example, %41 would
  // come back as A.
  const text = '100% "ä"\n%41 [#]';
  await fileAnswer((done) => files.write('x.json', text, done));
  // The short path gets the root in front, while the other two are recognised and left as they
  // are, so all three name one file.
  for (const path of ['x.json', 'Files/x.json', files.getFilePath('x.json')]) {
    expect(await fileAnswer((done) => files.read(path, done))).toEqual([false, 0, text]);
  }
  await fileAnswer((done) =>
    files.write({ path: 'list.txt', data: new TextEncoder().encode('a b'), onComplete: done }),
  );
  expect((await fileAnswer((done) => files.read('list.txt', done)))[2]).toBe('a b');
  // The extension decides how a file is read: .bin is not among the text types, so it comes back
  // as a data URL.
  await fileAnswer((done) => files.write('temp/a.bin', 'raw %', done));
  expect((await fileAnswer((done) => files.read('temp/a.bin', done)))[2]).toBe(
    `data:application/octet-stream;base64,${btoa('raw %')}`,
  );

  // The source needs its full address because moveTo does not resolve it. The target is resolved
  // to Files/plans/b.png and split at its last slash into a folder and a name.
  await fileAnswer((done) => files.moveTo(files.getFilePath('temp/a.bin'), 'plans/b.png', done));
  const [, , moved] = await fileAnswer((done) => files.getMeta('Files/plans/b.png', done));
  // The type follows the new name, not the content, which is still the 5 characters of "raw %".
  expect(moved).toMatchObject({
    name: 'b.png',
    type: 'image/png',
    size: 5,
    nativeUrl: files.getFilePath('plans/b.png'),
  });
  expect((await fileAnswer((done) => files.isExist('temp/a.bin', done)))[1]).toBe(1);
  await fileAnswer((done) => files.copyFolder('plans', 'kept', done));
  const [, , entries] = await fileAnswer((done) => files.getFolderEntries('kept', done));
  expect(entries).toMatchObject([{ name: 'b.png' }]);
  // Two steps up from Files/plans lead out of the root folder, which must be refused.
  expect((await fileAnswer((done) => files.write('plans/../../x.json', 'outside', done)))[0]).toBe(true);
});

test('another configuration opens the files of its own root before the change is done', async () => {
  const { files, trace, useConfig, ready } = startFiles();
  const starts: string[] = [];
  // Registered before the start has ended, so it is kept on the bus and called again at the
  // restart.
  files.onReady(() => starts.push(files.getRoot()));
  await ready();
  await fileAnswer((done) => files.write('plans/a.json', 'first', done));
  // Emptied in place, because the callbacks go on writing to this same array.
  trace.length = 0;
  // Resolves when the change is done; the trace below is already complete by then, so the new
  // folders were ready first.
  await new Promise<void>((resolve) => useConfig({ fileApi: { root: 'Other' } }, resolve));
  expect([trace, starts]).toEqual([
    ['plans stopped', 'plans false 0', 'released'],
    ['Files', 'Other'],
  ]);
  expect((await fileAnswer((done) => files.isExist('plans/a.json', done)))[1]).toBe(1);
  // The former root means nothing special now: the path resolves to Other/Files/plans/a.json,
  // which does not exist.
  expect((await fileAnswer((done) => files.read('Files/plans/a.json', done)))[1]).toBe(1);
});

test.each([
  ['a purge leaves empty folders', [], [false, 0], 1],
  ['a failed purge is told, and the storage goes on', [{ operation: 'remove', code: 6 }], [true, 6], 0],
])('%s', async (_, faults, expected, codeOfFile) => {
  const { files, trace, ready } = startFiles({ faults });
  await ready();
  await fileAnswer((done) => files.write('plans/a.json', 'a', done));
  trace.length = 0;
  const purge = fileAnswer((done) => files.cleanStartFolders(done));
  // Queued without waiting for the purge. It succeeds only if "plans" has been made again before
  // the next operation runs.
  const written = fileAnswer((done) => files.write('plans/later.json', 'b', done));
  expect((await purge).slice(0, 2)).toEqual(expected);
  // The folders are reopened even after a failed removal, or the stores could save nothing. No
  // release follows, since a purge is not a start.
  expect(trace).toEqual(['plans stopped', 'plans false 0']);
  expect((await fileAnswer((done) => files.isExist('plans/a.json', done)))[1]).toBe(codeOfFile);
  expect((await written)[1]).toBe(0);
});

test('a remote file is fetched once and shown from the phone, also after a restart', async () => {
  const canvas = new OffscreenCanvas(3, 2);
  // A canvas without a context cannot be converted to a blob.
  canvas.getContext('2d');
  const asLargeAsPhoto = new Blob([await canvas.convertToBlob(), new Uint8Array(1_000_000)]);
  const remote = URL.createObjectURL(asLargeAsPhoto);
  const show = async ({ files, ready }: ReturnType<typeof startFiles>) => {
    await ready();
    // The hash is the same in every run, which lets the restart find the file. A blob address
    // names no file type, so the ending is added here.
    const path = `plans/${files.getHash(remote)}png`;
    const download = vi.fn((fromUrl: string, onComplete: FileCallback) =>
      files.download({ fromUrl, toPath: path, onComplete }),
    );
    const plans = {
      isExist: (_address: string, done: FileCallback) => files.isExist(path, done),
      getFilePath: () => files.getFilePath(path),
      download,
    };
    const [, code, address] = await fileAnswer((done) => files.processUrlForStore(remote, plans, done));
    const image = new Image();
    image.src = address as string;
    // Rejects if the address shows no picture; the width of 3 then proves that it is the one drawn
    // above.
    await image.decode();
    return [code, image.naturalWidth, download.mock.calls.length];
  };
  expect(await show(startFiles())).toEqual([0, 3, 1]);
  // The remote address is dead from here on, so the second start can show only the stored file.
  URL.revokeObjectURL(remote);
  expect(await show(startFiles())).toEqual([0, 3, 0]);
});

test.each([
  ['are moved into the root folder', undefined, 1],
  ['stay with their folder when one cannot be moved', 5, 0],
])('files of earlier versions %s', async (_, code, codeOfEarlierFolder) => {
  const { phone, files, ready } = startFiles();
  await ready();
  const parent = `${files.getAppStorageDir()}files/files`;
  // The same path that the move builds from the storage directory and the root's name.
  const earlier = `${parent}/Files`;
  await fileAnswer((done) => files.createFolder(parent, done));
  // The stores of "lists" have not registered their folder yet.
  for (const folder of ['', '/temp', '/plans', '/lists', '/lists/old']) {
    await fileAnswer((done) => files.createFolder(`${earlier}${folder}`, done));
  }
  for (const name of ['temp/a.json', 'plans/b.png', 'plans/c.png', 'lists/old/d.json']) {
    await fileAnswer((done) => files.write(`${earlier}/${name}`, name, done));
  }
  // Only b.png is refused, so c.png still arrives and "plans" ends with one entry instead of two.
  if (code) phone.faults.add({ operation: 'move', path: 'b.png', code });
  // The last argument replaces the check for Android, without which the move would call back at
  // once.
  await new Promise<void>((resolve) => MoveFromInternalToCompatibility(resolve, files, 'Files', true));
  const [, , entries] = await fileAnswer((done) => files.getFolderEntries('plans', done));
  expect(entries).toHaveLength(code ? 1 : 2);
  for (const name of ['temp/a.json', 'lists/old/d.json']) {
    expect((await fileAnswer<string>((done) => files.read(name, done)))[2]).toBe(name);
  }
  expect((await fileAnswer((done) => files.isFolderExist(earlier, done)))[1]).toBe(codeOfEarlierFolder);
});

/** The same numbers for the same seed, so that a failure can be repeated. */
function makeRandom(seed: number): (below: number) => number {
  return (below) => {
    // Seed 1 gives 48271, and below 4 that is 3. The seed must not be 0, which would yield 0 for
    // ever; the products stay small enough to be exact.
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % below;
  };
}

test('no answered write or removal is lost when the app is stopped at any moment', async () => {
  const seed = 1 + Math.floor(Math.random() * 1e6);
  const random = makeRandom(seed);
  type Texts = Record<string, string>;
  // The files after the last answered change, and the files as they would be if the change under
  // way had also taken effect.
  let answered: Texts = {};
  let interrupted: Texts = {};

  for (let start = 0; start < 30; start++) {
    const { phone, files, ready } = startFiles();
    await ready();
    const found: Texts = {};
    const [, , entries = []] = await fileAnswer<PhoneEntry[]>((done) => files.getFolderEntries('plans', done));
    for (const { name } of entries) {
      const [, , text] = await fileAnswer<string>((done) => files.read(`plans/${name}`, done));
      found[name] = text!;
    }
    // Either state is right, as the phone may stop before or after the change takes hold. A
    // half-written text matches neither: if "7 7 " was being written, "7 " fails. The seed in the
    // message allows the run to be repeated.
    expect([answered, interrupted], `seed ${seed}, start ${start}`).toContainEqual(found);

    // What was found is the truth for the next round, whichever of the two states it was.
    answered = found;
    const changeFiles = async () => {
      for (;;) {
        const name = `${random(4)}.json`;
        const isRemoval = name in answered && random(3) === 0;
        const { [name]: _former, ...others } = answered;
        const text = `${random(1000)} `.repeat(1 + random(20));
        // Set before the call, because the stop may come before any answer; it becomes the
        // answered state only once the callback has run.
        interrupted = isRemoval ? others : { ...others, [name]: text };
        const path = `plans/${name}`;
        const [error] = await fileAnswer((done) =>
          isRemoval ? files.remove(path, done) : files.write(path, text, done),
        );
        expect(error).toBe(false);
        answered = interrupted;
      }
    };
    // Stops the phone at one of its next 30 operations, at a random point of that operation.
    phone.faults.add({ nth: 1 + random(30), stop: (['before', 'halfway', 'after'] as const)[random(3)]! });
    // Not awaited, since the loop has no end of its own: the round ends when the phone has
    // stopped.
    void changeFiles();
    await phone.faults.stopped;
  }
});
