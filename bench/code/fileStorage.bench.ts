import { openDB } from 'idb';
import { EventBus } from '~/kernel/base/EventBus';
import { DeviceBridgeClass } from '~/kernel/device/DeviceBridge';
import { FileApiClass } from '~/kernel/device/files/FileApi';
import { fileAnswer } from '~/kernel/device/files/fileAnswer';
import { LocalPhone } from '../../local/phone/LocalPhone.ts';
import type { Bench } from '../Bench.ts';

const FILES = 500;
const PHOTOS = 20;
const photo = new Uint8Array(5_000_000);
const text = JSON.stringify(Array.from({ length: 20 }, (_, id) => ({ id, name: `Task ${id} of a stored queue` })));

/** Starts the phone and the app's file storage on it, as after a restart. */
async function startFiles(): Promise<FileApiClass> {
  globalThis.phoneBridge = new LocalPhone({ database: 'bench-phone' });
  const release = () => {};
  const bus = new EventBus('bench');
  const device = new DeviceBridgeClass(
    bus,
    (hook) => hook(),
    () => release,
  );
  const useConfig = { on() {}, await: () => release };
  const files = new FileApiClass(
    () => ({ root: 'Bench', enable: true }),
    useConfig,
    device,
    bus,
    () => release,
  );
  files.addStartFolder('queues');
  device.install();
  files.install();
  await new Promise((resolve) => files.onReady(resolve));
  return files;
}

const written = await startFiles();
const plain = await openDB('bench-plain', 1, { upgrade: (db) => void db.createObjectStore('texts') });
for (let index = 0; index < FILES; index++) {
  await fileAnswer((done) => written.write(`queues/${index}.json`, text, done));
  await plain.put('texts', text, index);
}
for (let index = 0; index < PHOTOS; index++) {
  await fileAnswer((done) => written.write(`queues/${index}.jpg`, photo, done));
}

export const start: Bench = {
  name: `phone: start beside ${PHOTOS} photos, read ${FILES} files`,
  async run() {
    const files = await startFiles();
    for (let index = 0; index < FILES; index++) await fileAnswer((done) => files.read(`queues/${index}.json`, done));
  },
  baseline: {
    name: 'the same texts straight from IndexedDB',
    async run() {
      for (let index = 0; index < FILES; index++) await plain.get('texts', index);
    },
  },
};
