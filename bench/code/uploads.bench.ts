/*
 * Measures the upload queue of a phone that is offline: how long the page halts while 100 photos
 * are queued, and how much memory a restart takes with them queued. The phone object outlives each
 * start, so what one queue has stored is there for the next. While the module loads it queues the
 * photos, starts again and checks that all of them came back; the benches build on that stored
 * state.
 */
import { fileAnswer } from '~/kernel/device/files/fileAnswer';
import { PhoneList } from '~/kernel/storage/PhoneList';
import { startQueues } from '~/offline-store/storage/startQueues.testing';
import { AttachmentUploadProcessor } from '~/offline-store/uploads/AttachmentUploadProcessor';
import { UploadCopiesClass } from '~/offline-store/uploads/UploadCopies';
import { UploaderClass } from '~/offline-store/uploads/Uploader';
import type { UploadItem } from '~/offline-store/uploads/UploadProcessor';
import { UploaderEvents } from '~/vocabulary/events/UploaderEvents';
import type { Bench } from '../Bench.ts';
import { longestHalt } from '../longestHalt.ts';

const PHOTOS = 100;
const PHOTO_BYTES = 3_000_000;
const SETTLE_MS = 1000;
const MB = 1_000_000;

const phone = { database: 'bench-uploads', items: new Map<string, string>() };
const photo = new File([new Uint8Array(PHOTO_BYTES)], 'IMG_0001.jpg', { type: 'image/jpeg' });

/** Starts the upload queue of a phone without a network. Another start is a restart. */
async function start() {
  const { phone: device, files, world } = startQueues(phone);
  const copies = new UploadCopiesClass(files);
  copies.install();
  await world.awaitFiles();
  const { bus } = world;
  const uploader = new UploaderClass({
    bus,
    copies,
    isNative: () => true,
    // Without a network the photos stay queued, which the restarts rely on.
    isOnline: () => false,
    isSessionOpen: () => true,
  });
  uploader.processor('files', new AttachmentUploadProcessor('files', '', { copies, files, isNative: () => true }));
  const journal = new PhoneList<UploadItem>('uploads', undefined, () => Promise.resolve(device.files));
  // The processor is registered before the install, which reads the journal. The promise resolves
  // once the uploader reports that it is done.
  await new Promise<void>((resolve) => uploader.install(journal, resolve));
  return { uploader, bus, files };
}

type Started = Awaited<ReturnType<typeof start>>;

async function queuePhotos({ uploader, bus }: Started): Promise<void> {
  await new Promise<void>((resolve) => {
    let left = PHOTOS;
    // Listens before the first upload, so that no event is missed. The promise resolves at the
    // hundredth.
    bus.on(UploaderEvents.onPreprocessDone, () => {
      if (!--left) resolve();
    });
    const data = { type: 'fileSelect', object: photo, originalName: photo.name } as const;
    for (let index = 0; index < PHOTOS; index++) uploader.upload('files', 'task', { ...data, id: `photo ${index}` });
  });
}

async function writePhotos(): Promise<void> {
  // Takes another database name, so these files stay apart from those of the queue.
  const { files } = startQueues({ ...phone, database: 'bench-photos' });
  await new Promise((resolve) => files.onReady(resolve));
  for (let index = 0; index < PHOTOS; index++) {
    await fileAnswer((done) => files.write(`temp/${index}.jpg`, photo, done));
  }
}

/**
 * The memory property exists in Chromium but not in the DOM types, hence the cast.
 */
const heap = () => (performance as unknown as { memory: { usedJSHeapSize: number } }).memory.usedJSHeapSize / MB;

async function haltOfQueue(): Promise<number> {
  const started = await start();
  // Drops what earlier runs have queued and lets that settle, so the deletion isn't part of the
  // halt. The run itself leaves 100 photos queued again.
  started.uploader.dropSeveralByCriteria(() => true);
  await new Promise((resolve) => setTimeout(resolve, SETTLE_MS));
  return longestHalt(() => queuePhotos(started));
}

await queuePhotos(await start());
const { length } = (await start()).uploader.getUploadsByEntryId('task');
if (length !== PHOTOS) throw new Error(`${length} photos came back`);

export const uploads: Bench[] = [
  {
    name: 'phone: 100 photos of 3 MB queued, longest halt',
    unit: 'ms',
    limit: 50,
    run: haltOfQueue,
    baseline: { name: 'the same photos written one by one', run: () => longestHalt(writePhotos) },
  },
  {
    name: 'phone: memory after a restart with 100 photos queued',
    unit: 'MB',
    limit: 20,
    async run() {
      const before = heap();
      await start();
      // A garbage collection in between can shrink the heap, so the figure is kept above zero.
      return Math.max(0.01, heap() - before);
    },
    baseline: { name: 'the photos themselves', run: () => (PHOTOS * PHOTO_BYTES) / MB },
  },
];
