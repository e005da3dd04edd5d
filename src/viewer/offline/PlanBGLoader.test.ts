import { deleteDB } from 'idb';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import type { PhoneEntry } from '~/kernel/bridge/PhoneBridge';
import { fileAnswer } from '~/kernel/device/files/fileAnswer';
import { PhoneList } from '~/kernel/storage/PhoneList';
import type { Sheet } from '~/entities/sheet/Sheet';
import type { Plan } from '~/entities/plan/Plan';
import { queueWorld } from '~/offline-store/storage/queueWorld';
import { startQueues } from '~/offline-store/storage/startQueues.testing';
import { BackgroundDownloaderEvents } from '~/vocabulary/events/BackgroundDownloaderEvents';
import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { PlanBGLoaderEvents } from '~/vocabulary/events/plans/PlanBGLoaderEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { PlanBGLoaderClass } from './PlanBGLoader';
import { PlanChunksCacherClass } from './PlanChunksCacher';
import { PlanSheetCacherClass } from './PlanSheetCacher';
import { SheetBGLoaderClass } from './SheetBGLoader';

const RETRY_MS = 20_000;

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.stubGlobal('phoneBridge', {});
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

/** The server: for each plan its version and the folders of its sheets. */
type Plans = Record<string, { version: string; folders: string[] }>;

/** Starts the app on a phone. The sheet loader notes what it is asked for, and fails for folders in `broken`. */
function start(
  plans: Plans,
  {
    isOnline = true,
    world = { ...queueWorld, names: new Set<string>() },
    chosen = new PhoneList<string>('plans'),
    removeEarlier = async () => {},
  } = {},
) {
  const bus = new EventBus('plan-test');
  let isPhone = false;
  const loaded: string[] = [];
  const broken = new Set<string>();
  const held = new Set<string>();
  const sheetsOf = (id: string) =>
    plans[id]!.folders.map((urlConverted, index) => ({ id: `${id}${index}`, urlConverted }));
  const read = async (id: string) =>
    plans[id] && { plan: { id, version: plans[id].version } as Plan, sheets: sheetsOf(id) as Sheet[] };
  const removed: string[] = [];
  const removeSheet = async (url: string) => void removed.push(url.split('/').at(-1)!);
  const cacher = new PlanSheetCacherClass(bus, read, world, { removeSheet, removeEarlier }, chosen);
  cacher.install();
  cacher.getThumb = () => {};
  const sheets: Pick<SheetBGLoaderClass, 'loadSheet'> = {
    async loadSheet(url) {
      const folder = url.split('/').at(-1)!;
      loaded.push(folder);
      if (broken.has(folder)) throw new Error('no chunk');
      if (held.has(folder)) await new Promise(() => {});
    },
  };
  const loader = new PlanBGLoaderClass({
    bus,
    cacher,
    sheets,
    readPlans: async (ids) => ids.filter((id) => plans[id]).map((id) => ({ id, version: plans[id]!.version })),
    awaitStart: async () => {},
    isOnline: () => isOnline,
    isPhone: () => isPhone,
    isThere: () => true,
  });
  loader.install();
  // The user may log in to an organisation that keeps plans after one that does not.
  isPhone = true;
  const changes: string[] = [];
  bus.on(
    PlanBGLoaderEvents.changeDownloadState,
    (ids) => void changes.push(...ids.map((id) => `${id} ${loader.getPlanState(id)}`)),
  );
  const settle = () => vi.waitFor(() => expect(loader.isEmptyQueue()).toBe(true));
  return { bus, loader, cacher, sheets, loaded, removed, broken, held, changes, settle };
}

test('a plan with a broken page is tried three times and has its other pages, one without sheets once, and then the next goes on', async () => {
  vi.useFakeTimers();
  const { loader, cacher, loaded, broken, changes } = start({
    a: { version: '1', folders: ['a0', 'a1'] },
    b: { version: '1', folders: ['b0'] },
    empty: { version: '1', folders: [] },
  });
  broken.add('a0');
  await loader.loadPlans(['a', 'unknown', 'empty', 'b', 'a']);
  await vi.advanceTimersByTimeAsync(RETRY_MS);
  expect([loaded, cacher.getPlanState('a')]).toEqual([
    ['a0', 'a1', 'a0'],
    { id: 'a', status: 'download', cachedSheets: 1, totalSheets: 2 },
  ]);
  await vi.advanceTimersByTimeAsync(RETRY_MS);
  expect(loaded).toEqual(['a0', 'a1', 'a0', 'a0', 'b0']);
  expect(changes).toEqual([
    ...['a in-queue', 'empty in-queue', 'b in-queue', 'a downloading', 'a error'],
    ...['empty downloading', 'empty error', 'b downloading', 'b on-device'],
  ]);
});

test('pages after many broken ones reach the phone with the next attempt', async () => {
  vi.useFakeTimers();
  const folders = Array.from({ length: 7 }, (_, index) => `a${index}`);
  const { loader, cacher, broken } = start({ a: { version: '1', folders } });
  for (const folder of folders.slice(0, 6)) broken.add(folder);
  await loader.loadPlans(['a']);
  await vi.advanceTimersByTimeAsync(RETRY_MS);
  expect(cacher.getPlanState('a')).toMatchObject({ cachedSheets: 1 });
});

test('a download waits for the connection, and yields when it is cancelled', async () => {
  const { bus, loader, loaded, held, settle } = start(
    { a: { version: '1', folders: ['a0'] }, b: { version: '1', folders: ['b0'] } },
    { isOnline: false },
  );
  held.add('a0');
  await loader.loadPlans(['a', 'b']);
  expect([loaded, loader.getPlanState('a')]).toEqual([[], 'in-queue']);
  bus.trig(OnlineCheckEvents.online);
  await vi.waitFor(() => expect(loaded).toEqual(['a0']));
  bus.trig(OnlineCheckEvents.offline, false);
  await vi.waitFor(() => expect(loader.getPlanState('a')).toBe('in-queue'));
  bus.trig(OnlineCheckEvents.online);
  await vi.waitFor(() => expect(loaded).toEqual(['a0', 'a0']));
  loader.cancelDownload(['a', 'unknown']);
  await settle();
  expect([loaded.at(-1), loader.getPlanState('a'), loader.getPlanState('b')]).toEqual(['b0', 'on-cloud', 'on-device']);
});

test('a plan whose download is paused while its engine is still coming does not count as kept', async () => {
  const { loader, cacher, sheets } = start({ a: { version: '1', folders: ['a0'] } });
  const ended = new Promise<void>((resolve) => {
    sheets.loadSheet = (url, signal) => {
      const loading = new SheetBGLoaderClass().loadSheet(url, signal);
      loader.pause();
      loading.finally(resolve).catch(() => {});
      return loading;
    };
  });
  await loader.loadPlans(['a']);
  await ended;
  await new Promise((resolve) => setTimeout(resolve));
  expect(cacher.getPlanState('a')).toMatchObject({ status: 'download', cachedSheets: 0 });
});

test('a sheet of a former version that ends late does not pass for the one of the new version', async () => {
  const plans: Plans = { a: { version: '1', folders: ['old0', 'old1'] } };
  const { bus, loader, loaded, sheets, settle } = start(plans);
  const ends: (() => void)[] = [];
  sheets.loadSheet = async (url) => {
    const folder = url.split('/').at(-1)!;
    loaded.push(folder);
    if (folder === 'old1' || folder === 'new0') await new Promise<void>((resolve) => ends.push(resolve));
  };
  await loader.loadPlans(['a']);
  await vi.waitFor(() => expect(ends).toHaveLength(1));
  plans.a = { version: '2', folders: ['new0', 'new1'] };
  bus.trig(ProjectEntriesEvents.onPlanVersionUpdated, 'a');
  await vi.waitFor(() => expect(ends).toHaveLength(2));
  for (const end of ends) {
    end();
    await new Promise((resolve) => setTimeout(resolve));
  }
  await settle();
  expect(loaded).toEqual(['old0', 'old1', 'new0', 'new1']);
});

test.each([
  { until: 'those of the former version', known: ['a0'], state: 'on-device', loaded: ['a0', 'b0', 'a0', 'new'] },
  // The plan was moved as well, and the phone has nothing at its new place yet.
  { until: 'none', known: [], state: 'error', loaded: ['a0', 'b0', 'new'] },
])(
  'a new version whose sheets come later is fetched, and nothing else; until then there are $until',
  async (wanted) => {
    const plans: Plans = { a: { version: '1', folders: ['a0'] }, b: { version: '1', folders: ['b0'] } };
    const { bus, loader, loaded, changes, settle } = start(plans);
    await loader.loadPlans(['a', 'b']);
    await settle();
    plans.a = { version: '2', folders: wanted.known };
    changes.length = 0;
    bus.trig(ProjectEntriesEvents.onPlanVersionUpdated, 'a');
    await vi.waitFor(() => expect(changes.at(-1)).toBe(`a ${wanted.state}`));
    plans.a.folders = ['new'];
    const sheets = [
      { id: 'a0', urlConverted: 'new' },
      { id: 'b0', urlConverted: 'b0' },
    ];
    bus.trig(BackgroundDownloaderEvents.onLoadByPath, 'sheet', sheets, '/');
    await vi.waitFor(() => expect(loaded).toEqual(wanted.loaded));
    await settle();
    expect(loader.getPlanState('a')).toBe('on-device');
  },
);

test('until a new version is complete, the former drawing of a sheet can be opened', async () => {
  const plans: Plans = { a: { version: '1', folders: ['old0', 'old1'] } };
  const { bus, loader, cacher, loaded, removed, held, settle } = start(plans);
  await loader.loadPlans(['a']);
  await settle();
  const getFormer = () =>
    plans.a!.folders.map((urlConverted, index) => cacher.getFormerFolder({ id: `a${index}`, urlConverted } as Sheet));
  held.add('new0').add('newer0');
  for (const folder of held) {
    plans.a = { version: folder, folders: [folder, 'new1'] };
    // The phone may know of the new sheets before it hears of the version.
    expect(getFormer()[0]).toBe('old0');
    bus.trig(ProjectEntriesEvents.onPlanVersionUpdated, 'a');
    await vi.waitFor(() => expect(loaded.at(-1)).toBe(folder));
    expect([getFormer(), removed]).toEqual([['old0', 'old1'], []]);
  }
  held.clear();
  loader.pause();
  loader.resume();
  await vi.waitFor(() => expect(removed).toEqual(['old0', 'old1']));
  expect(getFormer()).toEqual([undefined, undefined]);
});

test('a removal spares what a copy is downloading, and the version that a newer one has replaced meanwhile', async () => {
  const folders: Record<string, string[]> = { a: ['old', 'shared'], copy: ['shared'] };
  const read = async (id: string) => {
    const sheets = folders[id]!.map((urlConverted, index) => ({ id: `${id}${index}`, urlConverted }) as Sheet);
    return { plan: { id, version: folders[id]![0] } as Plan, sheets };
  };
  const removed: string[] = [];
  const removeSheet = async (url: string) => {
    removed.push(url.split('/').at(-1)!);
    folders.a = ['newer'];
    await cacher.getMetaDataRequest('a');
  };
  const cacher = new PlanSheetCacherClass(new EventBus('copies'), read, queueWorld, {
    removeSheet,
    removeEarlier: async () => {},
  });
  const download = async (id: string) => {
    for (const sheet of (await cacher.getMetaDataRequest(id)).sheets) cacher.addSheet(id, sheet);
  };
  await download('a');
  await cacher.getMetaDataRequest('copy');
  folders.a = ['new'];
  await download('a');
  await cacher.removeOutdated('a');
  const getFormer = () => cacher.getFormerFolder({ id: 'a0', urlConverted: 'newer' } as Sheet);
  expect([removed, getFormer()]).toEqual([['old'], 'new']);
  await download('a');
  await cacher.removeOutdated('a');
  expect([removed, getFormer()]).toEqual([['old', 'new'], undefined]);
});

test('what was asked for before a purge is not noted for the next user', async () => {
  const { bus, loader, cacher } = start({ a: { version: '1', folders: ['a0'] }, b: { version: '1', folders: ['b0'] } });
  await loader.loadPlans(['a']);
  const asked = loader.loadPlans(['b']);
  bus.trig(PurgeCacheEvents.onBeforePurge);
  await asked;
  await new Promise((resolve) => setTimeout(resolve));
  expect([cacher.planIsCached('a'), cacher.planIsCached('b'), loader.isEmptyQueue()]).toEqual([false, false, true]);
});

test('a failure in the background counts for nothing: the plan goes on when the app is back', async () => {
  const { bus, loader, loaded, broken, settle } = start({ a: { version: '1', folders: ['a0'] } });
  broken.add('a0');
  bus.trig(DeviceEvents.pause, new Event('pause'));
  await loader.loadPlans(['a']);
  await vi.waitFor(() => expect(loader.getPlanState('a')).toBe('in-queue'));
  broken.clear();
  bus.trig(DeviceEvents.resume, new Event('resume'));
  await settle();
  expect([loaded, loader.getPlanState('a')]).toEqual([['a0', 'a0'], 'on-device']);
});

test('plans killed halfway resume with what is missing, and a new version replaces the former by itself', async () => {
  const phone = { database: `plans-${crypto.randomUUID()}`, items: new Map<string, string>() };
  const plans: Plans = { a: { version: '1', folders: ['a0', 'a1'] }, b: { version: '1', folders: ['a0'] } };
  const restart = () => {
    const { phone: started, world } = startQueues(phone);
    const chosen = new PhoneList<string>('plans', undefined, async () => started.files);
    return start(plans, { world, chosen, isOnline: false });
  };

  const first = restart();
  first.bus.trig(OnlineCheckEvents.online);
  first.held.add('a1');
  await first.loader.loadPlans(['a', 'b']);
  await vi.waitFor(() => expect(first.loaded).toEqual(['a0', 'a1']));

  const second = restart();
  await second.cacher.restored;
  expect(second.cacher.getPlanState('a')).toMatchObject({ status: 'download', cachedSheets: 1 });
  const statuses: string[] = [];
  second.cacher.walkInStatuses((id, status) => void statuses.push(`${id} ${status}`));
  expect(statuses).toEqual(['a download', 'a0 device', 'b download']);
  second.bus.trig(OnlineCheckEvents.online);
  await vi.waitFor(() => expect(second.loader.getPlanState('b')).toBe('on-device'));
  expect(second.loaded).toEqual(['a1', 'a0']);

  plans.a = { version: '2', folders: ['new', 'a1'] };
  second.bus.trig(ProjectEntriesEvents.onPlanVersionUpdated, 'a');
  await vi.waitFor(() => expect(second.loaded.slice(2)).toEqual(['new']));

  // A killed web view finds local storage as it was before the user chose the last plan.
  const atKill = [...phone.items];
  plans.c = { version: '1', folders: ['c0'] };
  second.held.add('c0');
  await second.loader.loadPlans(['c']);
  await vi.waitFor(() => expect(second.loaded.at(-1)).toBe('c0'));
  phone.items.clear();
  for (const [key, value] of atKill) phone.items.set(key, value);

  plans.a = { version: '3', folders: ['newer'] };
  const third = restart();
  third.bus.trig(OnlineCheckEvents.online);
  await vi.waitFor(() => expect(third.removed).toEqual(['a1', 'new']));
  await vi.waitFor(() => expect(third.loaded.toSorted()).toEqual(['c0', 'newer']));
  expect(second.removed).toEqual([]);
  globalThis.phoneBridge = undefined;
  await deleteDB(phone.database);
});

test('after an update from an earlier version of the app, plans can be opened, and those that were on the phone come back', async () => {
  const earlier = [
    { id: 'a', status: 'd2', type: 'plan-entry', totalSheets: 2, cachedSheets: { a0: true, a1: true } },
    ...['a0', 'a1', 'b0'].map((id) => ({ id, status: 'd2' })),
    { id: 'b', status: 'd2', type: 'plan-entry', totalSheets: 2, cachedSheets: { b0: true } },
    { id: 'opened', status: 'd2', type: 'plan-entry', totalSheets: 1, cachedSheets: {} },
  ];
  const items = new Map([['kv-qu-v2|plan-sheet-cacher', JSON.stringify({ val: { portions: earlier } })]]);
  const phone = { database: `plans-${crypto.randomUUID()}`, items };
  const { phone: started, world, files } = startQueues(phone);
  const chosen = new PhoneList<string>('plans', undefined, async () => started.files);
  const version = '1';
  const plans = {
    a: { version, folders: ['a0', 'a1'] },
    b: { version, folders: ['b0', 'b1'] },
    opened: { version, folders: ['c0'] },
  };
  const drawings = ['earlier.json', 'picture.png', 'present.json.text'];
  await world.awaitFiles();
  files.createFolder('plans');
  for (const name of drawings) files.write(`plans/${name}`, 'x');
  const removeEarlier = () => new PlanChunksCacherClass(files).removeEarlier();
  const { cacher, loader, loaded } = start(plans, { world, chosen, removeEarlier });
  await vi.waitFor(() => expect(loader.getPlanState('a')).toBe('on-device'));
  const statuses = ['a0', 'b0', 'opened'].map((id) => cacher.getStatus(id));
  expect([loaded, statuses]).toEqual([
    ['a0', 'a1'],
    ['device', 'cloud', 'cloud'],
  ]);
  const readNames = async () => {
    const [, , entries = []] = await fileAnswer<PhoneEntry[]>((done) => files.getFolderEntries('plans', done));
    return entries.map(({ name }) => name);
  };
  await expect.poll(readNames).toEqual(drawings.slice(1));
  await expect.poll(() => items.get('kv-qu-v2|plan-sheet-cacher')).not.toContain('plan-entry');
  globalThis.phoneBridge = undefined;
  await deleteDB(phone.database);
});
