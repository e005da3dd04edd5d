import { DeviceBridgeClass } from '~/kernel/device/DeviceBridge';
import { FileApiClass } from '~/kernel/device/files/FileApi';
import { EventBus } from '~/kernel/base/EventBus';
import type { PhoneBridge, PhoneEntry, PhoneFiles } from '~/kernel/bridge/PhoneBridge';

const NOT_FOUND = { code: 1 };
const IS_FOLDER = { code: 11 };
const never = new Promise<never>(() => {});

const nameOf = (address: string) => address.split('/').filter(Boolean).at(-1)!;
const asFolder = (address: string) => (address.endsWith('/') ? address : `${address}/`);
const toEntry = (address: string): PhoneEntry => ({
  name: nameOf(address),
  isFile: !address.endsWith('/'),
  nativeUrl: address,
});

/** A phone whose files outlive its app, which can be killed before, during or after any write. */
export class MemoryPhone {
  readonly files = new Map<string, Blob | null>([['file:///', null]]);
  /** The number of further writes after which the app is killed. */
  writesLeft = Infinity;
  isKilled = false;
  isFull = false;

  constructor(private readonly random: () => number) {}

  /** Starts the app's file storage. The former one never answers again. */
  start(): FileApiClass {
    this.isKilled = false;
    this.writesLeft = Infinity;
    const run = {};
    this.run = run;
    globalThis.phoneBridge = { files: this.makeFiles(run), transfers: {}, on() {} } as unknown as PhoneBridge;
    const bus = new EventBus('phone');
    const device = new DeviceBridgeClass(
      bus,
      (hook) => hook(),
      () => () => {},
    );
    device.isReady = () => true;
    device.onReady = (callback) => callback();
    const useConfig = { on: () => {}, await: () => () => {} } as never;
    return new FileApiClass(
      () => ({ root: 'App', enable: true }),
      useConfig,
      device,
      bus,
      () => () => {},
    );
  }

  /** Makes one write, or kills the app at it. Returns false if the app is dead. */
  write(whole: () => void, half = () => {}): boolean {
    if (this.isKilled) return false;
    if (--this.writesLeft > 0) {
      whole();
      return true;
    }
    this.isKilled = true;
    [() => {}, half, whole][Math.floor(this.random() * 3)]!();
    return false;
  }

  private run = {};

  private makeFiles(run: object): PhoneFiles {
    const look = async <Result>(read: () => Result): Promise<Result> => {
      if (this.isKilled || run !== this.run) return never;
      return read();
    };
    const change = async <Result>(read: () => [result: Result, whole: () => void, half?: () => void]) => {
      if (this.isKilled || run !== this.run) return never;
      if (this.isFull) throw { code: 10 };
      const [result, whole, half] = read();
      return this.write(whole, half) ? result : never;
    };
    const find = (address: string) => {
      const content = this.files.get(address);
      if (this.files.has(`${address}/`)) throw IS_FOLDER;
      if (content === undefined) throw NOT_FOUND;
      return content;
    };
    const place = (source: string, folder: string, name: string, isMove: boolean) =>
      change(() => {
        const content = find(source)!;
        find(asFolder(folder));
        const target = asFolder(folder) + name;
        const store = (blob: Blob) => () => {
          this.files.set(target, blob);
          if (isMove) this.files.delete(source);
        };
        return [toEntry(target), store(content), isMove ? undefined : store(content.slice(0, content.size / 2))];
      });
    return {
      dataFolder: 'file:///',
      storageFolder: 'file:///',
      getFile: (address) => look(() => (find(address), toEntry(address))),
      getFolder: (path, { create = false } = {}) =>
        look(() => {
          const address = asFolder(path);
          if (create && !this.files.has(address)) this.files.set(address, null);
          return (find(address), toEntry(address));
        }),
      list: (path) =>
        look(() => {
          const folder = asFolder(path);
          const inside = (address: string) => address.startsWith(folder) && !/\/./.test(address.slice(folder.length));
          return [...this.files.keys()].filter((address) => address !== folder && inside(address)).map(toEntry);
        }),
      getRecord: (address) =>
        look(() => ({ name: nameOf(address), type: find(address)!.type, size: find(address)!.size, lastModified: 0 })),
      readText: (address) => look(() => find(address)!).then((content) => content.text()),
      readDataUrl: () => never,
      write: (address, data) =>
        change(() => {
          const content = data instanceof Blob ? data : new Blob([data]);
          const store = (blob: Blob) => () => void this.files.set(address, blob);
          return [undefined, store(content), store(content.slice(0, content.size / 2))];
        }),
      remove: (address) => change(() => (find(address), [undefined, () => void this.files.delete(address)])),
      copy: (source, folder, name) => place(source, folder, name, false),
      move: (source, folder, name) => place(source, folder, name, true),
    };
  }
}
