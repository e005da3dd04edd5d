import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import type { Uploadable } from '~/kernel/device/files/ObjectToUpload';
import { GeolocationUtils } from '~/kernel/device/GeolocationUtils';
import { hasUnsentUploads } from '~/kernel/ports/hasUnsentUploads';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import { UploaderEvents } from '~/vocabulary/events/UploaderEvents';
import { UploadType } from '~/vocabulary/UploadType';
import { askBeforeLeaving } from '~/kernel/dom/askBeforeLeaving';
import { UploaderClass } from './Uploader';
import type { Upload, UploadRequestOptions } from './UploadProcessor';
import { type Fate, idOf, REFUSED, UploadWorld } from './UploadWorld.testing';

const HOUR_MS = 3_600_000;
const RUNS = 40;
const STEPS = 40;

/** The same numbers for the same seed. */
function makeRandom(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
  };
}

beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => {}));
afterEach(() => {
  UploadWorld.clean();
  vi.restoreAllMocks();
});

/** Adds a file of a random kind and returns its content. */
function addFile(world: UploadWorld, id: string, random: () => number): string {
  const content = `content of ${id}`;
  const kinds = Object.values(UploadType).filter((kind) => kind !== 'nativeUpload' || world.isNative);
  const kind = kinds[Math.floor(random() * kinds.length)]!;
  const address = `file:///album/${id}.jpg`;
  const objects: Record<UploadType, () => Uploadable> = {
    fileSelect: () => new File([content], 'a.jpg', { type: 'image/jpeg' }),
    documentUpload: () => new File([content], 'a.txt'),
    base64: () => `data:image/jpeg;base64,${btoa(content)}`,
    uploadFromUrl: () => content,
    nativeUpload: () => {
      world.phone.files.set(address, new Blob([content], { type: 'image/jpeg' }));
      return address;
    },
  };
  world.add(kind, objects[kind](), id, kind === 'uploadFromUrl' ? {} : { parentId: 'task' });
  return content;
}

/** Killed before it was noted, or before it was copied: then the user is told. */
function mayBeLost(world: UploadWorld, id: string): boolean {
  if (!world.isNative || world.prepared.has(id)) return false;
  return !world.journalled.has(id) || world.toldLost.has(id);
}

test.each([
  ['a phone that is killed again and again', true],
  ['a browser whose users change', false],
])('every file arrives once from %s', async (_, isNative) => {
  const firstSeed = Math.floor(Math.random() * 1e9);
  for (let seed = firstSeed; seed < firstSeed + RUNS; seed++) {
    const random = makeRandom(seed);
    const world = new UploadWorld(isNative, random);
    const contents = new Map<string, string>();
    const fates: Fate[] = [
      'stored',
      'stored',
      'lost',
      'intercepted',
      'unanswered',
      ...(isNative ? (['killed'] as const) : []),
    ];
    world.decide = () => fates[Math.floor(random() * fates.length)]!;
    await world.start();
    for (let step = 0; step < STEPS; step++) {
      if (world.phone.isKilled) await world.start();
      const choice = random();
      if (choice < 0.35) {
        const id = `f${step}`;
        if (random() < 0.1) world.refusedIds.add(id);
        if (world.user === 'petrov') contents.set(id, addFile(world, id, random));
      } else if (choice < 0.45) world.setOnline(!world.isOnline);
      else if (choice < 0.55) world.setUser([null, 'ivanova', 'petrov', 'petrov'][Math.floor(random() * 4)]!);
      else if (choice < 0.7 && isNative) world.phone.writesLeft = Math.ceil(random() * 8);
      await world.pass(random() * 30_000);
    }

    world.decide = () => 'stored';
    if (isNative) await world.start();
    world.setUser('petrov');
    world.setOnline(true);
    for (let hour = 0; hour < 3; hour++) await world.pass(HOUR_MS);

    const queue = world.uploader.getUploadsByEntryId({ task: true, '': true });
    const problems = [...contents].flatMap(([id, content]) => {
      const file = world.server.get(id);
      if (world.refusedIds.has(id)) return file ? [`${id} was refused and stored`] : [];
      if (!file) return mayBeLost(world, id) ? [] : [`${id} is lost`];
      if (file.writes !== 1 || file.content !== content) return [`${id} arrived ${file.writes} times: ${file.content}`];
      return file.owner === 'petrov' ? [] : [`${id} was sent by ${file.owner}`];
    });
    const blocked = queue.map(({ data }) => idOf(data)).filter((id) => !world.refusedIds.has(id));
    const needed = queue.map(({ data }) => `file:///App/${data.uploadPhotoPath}`);
    const strays = world.leftCopies().filter((path) => !needed.includes(path));
    expect({ seed, problems, blocked, strays }).toEqual({ seed, problems: [], blocked: [], strays: [] });
  }
});

const picture = (text: string) => `data:image/jpeg;base64,${btoa(text)}`;
const photo = (text: string) => new File([text], 'a.jpg', { type: 'image/jpeg' });

test.each([true, false])('marks of one picture arrive in their order; on a phone: %s', async (isNative) => {
  const world = new UploadWorld(isNative);
  await world.start();
  world.add('fileSelect', photo('wall'), 'wall', { parentId: 'task' });
  const fates: Fate[] = ['lost', 'stored', 'unanswered'];
  world.decide = (id) => (id.startsWith('?') ? 'stored' : (fates.shift() ?? 'stored'));
  for (const marks of ['first', 'second']) world.add('base64', picture(marks), 'wall', { attachId: 'wall' });
  await world.pass(HOUR_MS);
  expect(world.server.get('wall')!.content).toBe('second');
  expect(world.uploader.getUploadsByEntryId('task')).toEqual([]);
});

test.each(['before', 'after'])(
  'whoever marks a photo twice in a row keeps one photo, though the phone ends the app; saved %s the first marks have left',
  async (when) => {
    const world = new UploadWorld(true);
    await world.start();
    world.add('fileSelect', photo('wall'), 'wall', { parentId: 'task' });
    await world.pass(HOUR_MS);
    const mark = (text: string) =>
      world.add('base64', picture(text), 'wall', { attachId: 'wall', formerAddress: 'https://site/1' });
    mark('first');
    if (when === 'before') mark('second');
    while (world.server.get('wall')!.content !== 'first') await world.pass(1000);
    if (when === 'after') mark('second');
    await world.settle();
    await world.start();
    await world.pass(HOUR_MS);
    expect([...world.server.values()].map(({ content }) => content)).toEqual(['second']);
  },
);

test('marks that the server refuses give way to newer ones, but a refused photo keeps its marks waiting', async () => {
  const world = new UploadWorld(false);
  await world.start();
  world.refusedIds.add('old').add('new');
  world.add('base64', picture('first'), 'old', { attachId: 'old' });
  world.add('fileSelect', photo('wall'), 'new', { parentId: 'task' });
  world.add('base64', picture('marks'), 'new', { attachId: 'new' });
  await world.pass(HOUR_MS);
  world.refusedIds.delete('old');
  world.add('base64', picture('second'), 'old', { attachId: 'old' });
  await world.pass(HOUR_MS);
  expect([...world.server].map(([id, { content }]) => [id, content])).toEqual([['old', 'second']]);
  expect(world.uploader.getUploadsByEntryId('task').map(({ data, status }) => [data.id, status])).toEqual([
    ['new', 'error'],
    ['new', 'await'],
  ]);
});

test('a browser asks before it closes a page whose files still wait', async () => {
  const world = new UploadWorld(false);
  await world.start();
  askBeforeLeaving(hasUnsentUploads);
  const canLeave = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  expect(canLeave()).toBe(true);
  world.add('fileSelect', photo('wall'), 'wall', { parentId: 'task' });
  expect(canLeave()).toBe(false);
  await world.pass(HOUR_MS);
  expect(canLeave()).toBe(true);
});

test('a file picked in a browser arrives though it is removed from its folder before it is sent', async () => {
  const folder = await navigator.storage.getDirectory();
  const handle = await folder.getFileHandle('wall.jpg', { create: true });
  const writer = await handle.createWritable();
  await writer.write('wall');
  await writer.close();
  const world = new UploadWorld(false);
  await world.start();
  world.add('fileSelect', await handle.getFile(), 'wall', { parentId: 'task' });
  await world.settle();
  await folder.removeEntry('wall.jpg');
  await world.pass(HOUR_MS);
  expect(world.server.get('wall')?.content).toBe('wall');
});

test('a large photo gets through a weak signal', async () => {
  const world = new UploadWorld(false);
  await world.start();
  world.bytesPerMs = 20;
  world.add('documentUpload', photo('.'.repeat(8_000_000)), 'large');
  await world.pass(HOUR_MS);
  expect([...world.server.keys()]).toEqual(['large']);
});

test('the next user of a browser does not see the files that wait for the former one', async () => {
  const world = new UploadWorld(false);
  await world.start();
  world.add('fileSelect', photo('wall'), 'wall', { parentId: 'task' });
  const { id } = world.uploader.getUploadsByEntryId('task')[0]!;
  const look = () => [
    world.uploader.getUploadsByEntryId('task').length > 0,
    Boolean(world.uploader.getUploadOfAttachment('wall')),
    Boolean(world.uploader.getItem(id)),
  ];
  world.setUser('ivanova');
  expect(look()).toEqual([false, false, false]);
  world.setUser('petrov');
  expect(look()).toEqual([true, true, true]);
});

test('a photo waits for its task, and goes into the cache however the server tells of it', async () => {
  const world = new UploadWorld(true);
  await world.start();
  world.unsent.add('task');
  world.add('fileSelect', photo('wall'), 'wall', { parentId: 'task' });
  await world.pass(HOUR_MS);
  expect(world.server.size).toBe(0);

  world.unsent.clear();
  const done = vi.fn();
  world.bus.on(UploaderEvents.onDoneUpload, done);
  world.decide = () => 'unanswered';
  world.bus.trig(CommandQueueEvents.sent, 'task');
  await world.pass(10_000);
  expect(world.server.get('wall')?.content).toBe('wall');
  world.uploader.confirmStored(new Set(['wall']));
  await world.pass(HOUR_MS);
  expect(done).toHaveBeenCalledOnce();
  expect([...world.phone.files.keys()].filter((address) => address.endsWith('.jpg'))).toEqual([]);
  const cached = [...world.phone.files].find(([address]) => /\/attachments\/.+\.jpeg$/.test(address));
  expect(await cached![1]!.text()).toBe('wall');
});

test('a photo of a new task outlives the time in which its user may not see the task', async () => {
  const world = new UploadWorld(true);
  await world.start();
  world.refusal = REFUSED;
  world.refusedIds.add('wall');
  world.add('fileSelect', photo('wall'), 'wall', { parentId: 'task' });
  // The server has made the task, but its answer was lost. The second try comes without the right.
  world.bus.trig(CommandQueueEvents.noAccess, 'task', 'task', { id: 'task' });
  world.bus.trig(ProjectTaskEvents.onDeleted, { task: true }, false);
  await world.pass(HOUR_MS);
  world.refusedIds.clear();
  await world.start();
  await world.pass(HOUR_MS);
  expect([...world.server.keys()]).toEqual(['wall']);
});

test('a photo that the server refuses is not sent again and again, waits while its task is archived, and goes with the task', async () => {
  const world = new UploadWorld(true);
  await world.start();
  world.refusal = { status: 409, code: 144 };
  world.refusedIds.add('wall');
  const asked = vi.fn(() => 'stored' as const);
  world.decide = (id) => (id.startsWith('?') ? 'stored' : asked());
  world.add('fileSelect', photo('wall'), 'wall', { parentId: 'task' });
  await world.pass(HOUR_MS);
  world.setOnline(true);
  await world.pass(HOUR_MS);
  // The phone's transfer does not tell why it has failed, so the page asks once.
  expect(asked).toHaveBeenCalledTimes(2);

  const { onDeleted, onUpdated } = ProjectTaskEvents;
  world.bus.trig(onDeleted, { task: true }, false);
  world.refusedIds.clear();
  world.bus.trig(onUpdated, { id: 'task', type: 'task' });
  await world.pass(HOUR_MS);
  expect([...world.server.keys()]).toEqual(['wall']);

  // The whole project is archived and restored.
  world.refusedIds.add('roof');
  world.add('fileSelect', photo('roof'), 'roof', { parentId: 'task' });
  await world.pass(HOUR_MS);
  world.refusedIds.clear();
  world.bus.trig(SyncServiceEvents.parentWasMoved, ['task']);
  await world.pass(HOUR_MS);
  expect([...world.server.keys()]).toEqual(['wall', 'roof']);
  asked.mockClear();

  world.refusal = REFUSED;
  world.refusedIds.add('door');
  world.add('fileSelect', photo('door'), 'door', { parentId: 'task' });
  await world.pass(HOUR_MS);
  expect(asked).toHaveBeenCalledTimes(2);
  await world.start();
  await world.pass(HOUR_MS);
  expect(asked).toHaveBeenCalledTimes(4);
  world.bus.trig(onDeleted, { task: true }, true);
  expect(world.uploader.getUploadsByEntryId('task')).toEqual([]);
});

test('a photo that the server refuses leaves when the rights of its user change', async () => {
  const world = new UploadWorld(true);
  await world.start();
  world.refusedIds.add('wall');
  world.add('fileSelect', photo('wall'), 'wall', { parentId: 'task' });
  await world.pass(HOUR_MS);
  world.refusedIds.clear();
  world.bus.trig(PermissionEvents.onUpdated);
  await world.pass(HOUR_MS);
  expect([...world.server.keys()]).toEqual(['wall']);
});

test('a photo that only a proxy refuses leaves when the server is back, but is not sent for ever', async () => {
  const world = new UploadWorld(true);
  await world.start();
  world.refusal = { status: 404, data: '404 page not found' };
  const send = vi.fn(() => 'stored' as const);
  world.decide = send;
  world.refusedIds.add('wall').add('roof');
  world.add('fileSelect', photo('wall'), 'wall');
  // Its user goes on taking photos: each time, the app is behind the camera.
  for (let photos = 12; photos--;) {
    world.bus.trig(DeviceEvents.resume, new Event('resume'));
    await world.pass(HOUR_MS / 120);
  }
  world.refusedIds.delete('wall');
  await world.pass(HOUR_MS / 2);
  expect([...world.server.keys()]).toEqual(['wall']);

  world.add('fileSelect', photo('roof'), 'roof');
  await world.pass(5 * HOUR_MS);
  send.mockClear();
  await world.pass(5 * HOUR_MS);
  expect(send).not.toHaveBeenCalled();
});

test('photos arrive from a phone without room', async () => {
  const world = new UploadWorld(true);
  await world.start();
  world.phone.files.set('file:///album', null).set('file:///album/wall.jpg', new Blob(['wall']));
  world.phone.isFull = true;
  world.add('nativeUpload', 'file:///album/wall.jpg', 'wall', { parentId: 'task' });
  world.add('fileSelect', photo('door'), 'door', { parentId: 'task' });
  await world.pass(HOUR_MS);
  expect([...world.server].map(([id, { content }]) => [id, content])).toEqual([
    ['wall', 'wall'],
    ['door', 'door'],
  ]);
});

test('a photo of a form that had no room for its copy is taken from the album after a restart', async () => {
  const world = new UploadWorld(true);
  await world.start();
  world.setOnline(false);
  world.phone.files.set('file:///album', null).set('file:///album/wall.jpg', new Blob(['wall']));
  world.phone.isFull = true;
  world.add('documentUpload', 'file:///album/wall.jpg', 'wall');
  await world.settle();
  world.phone.isFull = false;
  world.add('fileSelect', photo('door'), 'door', { parentId: 'task' });
  await world.settle();
  await world.start();
  world.setOnline(true);
  await world.pass(HOUR_MS);
  expect([...world.server].map(([id, { content }]) => [id, content])).toEqual([
    ['wall', 'wall'],
    ['door', 'door'],
  ]);
});

test('a photo outlives the login page, where the files of another organisation may be in use', async () => {
  const world = new UploadWorld(true);
  await world.start();
  world.setOnline(false);
  world.add('fileSelect', photo('wall'), 'wall', { parentId: 'task' });
  await world.settle();
  world.setUser(null);
  const copies = world.leftCopies().map((path) => [path, world.phone.files.get(path)!] as const);
  for (const [path] of copies) world.phone.files.delete(path);
  await world.start();
  await world.pass(HOUR_MS);
  for (const [path, file] of copies) world.phone.files.set(path, file);
  world.setUser('petrov');
  world.setOnline(true);
  await world.pass(HOUR_MS);
  expect([[...world.server.keys()], copies.length]).toEqual([['wall'], 1]);
});

test('the user is told of a file that the phone has lost, and a photo is copied again from its album', async () => {
  const world = new UploadWorld(true);
  await world.start();
  world.phone.files.set('file:///album', null).set('file:///album/wall.jpg', new Blob(['wall']));
  world.add('nativeUpload', 'file:///album/wall.jpg', 'wall', { parentId: 'task' });
  world.add('fileSelect', photo('door'), 'door', { parentId: 'task' });
  await world.settle();
  for (const path of world.leftCopies()) world.phone.files.delete(path);
  await world.start();
  await world.pass(HOUR_MS);
  expect([[...world.server.keys()], [...world.toldLost]]).toEqual([['wall'], ['door']]);
  await world.start();
  expect(world.uploader.getUploadsByEntryId('task')).toEqual([]);
});

test('a marked picture that an earlier version of the app has stored as text arrives', async () => {
  const world = new UploadWorld(true);
  const data = { type: 'base64', object: 'data:image/jpeg;base64,d2FsbA==', originalName: 'wall.jpg', id: 'wall' };
  const stored = { id: 'i', entryId: 'task', userId: 'petrov', name: 'files', ready: true, status: 'await', data };
  world.phone.files.set('file:///uploads.text', new Blob([JSON.stringify([stored])]));
  await world.start();
  await world.pass(HOUR_MS);
  expect([world.server.get('wall')?.content, [...world.toldLost]]).toEqual(['wall', []]);
});

test('photos of the same name, which shared a copy in an earlier version of the app, arrive as they were', async () => {
  const world = new UploadWorld(true);
  const album = 'file:///album/';
  for (const folder of [album, `${album}1/`, `${album}2/`, 'file:///App/', 'file:///App/old/'])
    world.phone.files.set(folder, null);
  const stored = ['1', '2'].map((id) => {
    const object = `${album}${id}/wall.jpg`;
    world.phone.files.set(object, new Blob([`wall ${id}`])).set('file:///App/old/wall.jpg', new Blob([`wall ${id}`]));
    const data = { type: 'nativeUpload', object, originalName: 'wall.jpg', id, uploadPhotoPath: 'old/wall.jpg' };
    return { id, entryId: 'task', userId: 'petrov', name: 'files', ready: true, status: 'await', data };
  });
  world.phone.files.set('file:///uploads.text', new Blob([JSON.stringify(stored)]));
  await world.start();
  await world.pass(HOUR_MS);
  expect([...world.server.values()].map(({ content }) => content)).toEqual(['wall 1', 'wall 2']);
});

/** An uploader whose requests are answered by `request`. */
function openInBrowser(bus: EventBus, request: unknown): UploaderClass {
  const uploader = new UploaderClass({
    bus,
    isNative: () => false,
    isOnline: () => true,
    userId: () => 'petrov',
    isSessionOpen: () => true,
    unsentCreations: () => Promise.resolve(new Set()),
  });
  uploader.processor('files', { checkData() {}, preprocess: async () => {}, request, onRemove() {} } as never);
  uploader.install();
  return uploader;
}

test('a file whose upload has failed is sent again soon, though the clock of the device was set back', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const request = vi.fn().mockRejectedValueOnce({ code: 1000 }).mockResolvedValue({ id: 'a' });
  const uploader = openInBrowser(new EventBus('clock'), request);
  uploader.upload('files', 'task', { type: 'fileSelect', object: photo('wall'), originalName: 'a.jpg' });
  await vi.advanceTimersByTimeAsync(10_000);
  expect(request).toHaveBeenCalledOnce();
  vi.setSystemTime(Date.now() - HOUR_MS);
  await vi.advanceTimersByTimeAsync(20_000);
  expect(request).toHaveBeenCalledTimes(2);
});

test('a file that has failed several times is sent when its user looks at the phone again, where timers stand still as it sleeps', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const bus = new EventBus('sleep');
  const request = vi.fn(() => Promise.reject({ code: 1000 }));
  const uploader = openInBrowser(bus, request);
  uploader.upload('files', 'task', { type: 'fileSelect', object: photo('wall'), originalName: 'a.jpg' });
  await vi.advanceTimersByTimeAsync(HOUR_MS);
  const attempts = request.mock.calls.length;
  bus.trig(DeviceEvents.resume, new Event('resume'));
  await vi.advanceTimersByTimeAsync(2000);
  expect(request).toHaveBeenCalledTimes(attempts + 1);
});

test('a picked photo leaves with its place, and does not wait for another whose place cannot be read; that one leaves without', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const damaged = photo('damaged');
  vi.spyOn(GeolocationUtils, 'addGeolocationFromImage').mockImplementation(async (target, file) => {
    await (file === damaged ? new Promise(() => {}) : undefined);
    target.latitude = 55;
  });
  const sent: unknown[] = [];
  const uploader = openInBrowser(new EventBus('places'), async ({ item: { data } }: Upload) => {
    sent.push([data.originalName, data.latitude]);
  });
  const add = (originalName: string, object: File) =>
    uploader.upload('files', 'task', { type: 'fileSelect', object, originalName }, { locate: true });
  add('damaged', damaged);
  add('wall', photo('wall'));
  await vi.advanceTimersByTimeAsync(10_000);
  expect(sent).toEqual([['wall', 55]]);
  await vi.advanceTimersByTimeAsync(20_000);
  expect(sent).toEqual([
    ['wall', 55],
    ['damaged', undefined],
  ]);
});

test('a marked picture becomes a further one only for its newest request, and not after it was dropped', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const bus = new EventBus('marks');
  const request = vi.fn((_upload: object, _options: UploadRequestOptions) => Promise.reject({ code: 1000 }));
  const uploader = openInBrowser(bus, request);
  const data = { type: 'base64', object: 'marked', originalName: 'a.jpg', id: 'wall', formerAddress: 'bare' } as const;
  uploader.upload('files', 'task', data);
  await vi.advanceTimersByTimeAsync(21_000);
  const [former, latter] = request.mock.calls.map(([, options]) => options);
  await latter!.makeNew({ ...data, id: 'beside' });
  await former!.makeNew({ ...data, id: 'late' }).catch(() => {});
  expect(uploader.getUploads()).toMatchObject([{ attachId: 'beside' }]);
  const onAdded = vi.fn();
  bus.on(UploaderEvents.onAdded, onAdded);
  uploader.dropByAttachId('beside');
  await latter!.makeNew({ ...data, id: 'dropped' }).catch(() => {});
  expect(onAdded).not.toHaveBeenCalled();
});
