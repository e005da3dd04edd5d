import { makeLogger } from '../base/makeLogger';
import type { PhoneFiles } from '../bridge/PhoneBridge';
import { AwaitDeviceStart } from '../device/AwaitDeviceStart';
import { FileCodes } from '../device/files/FileCodes';

/** Where earlier versions of the app kept the list. */
export interface EarlierList<Item> {
  read(): Promise<readonly Item[]>;
  remove(): unknown;
}

const PART = '.part';
const READ_ATTEMPTS = 3;
const READ_PAUSE_MS = 300;

const logger = makeLogger('phone-list');

async function awaitFiles(): Promise<PhoneFiles | undefined> {
  if (!globalThis.phoneBridge) return undefined;
  await AwaitDeviceStart();
  return globalThis.phoneBridge.files;
}

const isMissing = (failure: { code?: number }) => failure.code === FileCodes.NOT_FOUND_ERR;

/** The next save replaces a list that could not be read, so one failure of the phone is not enough to give it up. */
async function readText(files: PhoneFiles, file: string, attempt = 1): Promise<string> {
  try {
    return await files.readText(file);
  } catch (failure) {
    if (attempt === READ_ATTEMPTS || isMissing(failure as { code?: number })) throw failure;
  }
  await new Promise((resolve) => setTimeout(resolve, READ_PAUSE_MS));
  return readText(files, file, attempt + 1);
}

/**
 * A list in a file of the phone, for what nobody else has: a killed web view loses the last half minute of local
 * storage. The file lies outside the root folder of `FileApi`, which each organisation may place elsewhere.
 */
export class PhoneList<Item> {
  private items: readonly Item[] = [];
  private reading: Promise<void> | undefined;
  private lastWrite: Promise<unknown> = Promise.resolve();
  /** The write that has not begun yet. It takes the newest items. */
  private nextWrite: Promise<boolean> | undefined;

  constructor(
    private readonly name: string,
    private readonly earlier?: EarlierList<Item>,
    private readonly getFiles = awaitFiles,
  ) {}

  /** What has been read or saved so far. */
  get known(): readonly Item[] {
    return this.items;
  }

  async read(): Promise<readonly Item[]> {
    this.reading ??= this.load();
    await this.reading;
    return this.items;
  }

  /** Replaces what `read` has returned. Resolves to whether these items, or later ones, will survive a restart. */
  save(items: readonly Item[]): Promise<boolean> {
    this.items = items;
    this.nextWrite ??= this.lastWrite.then(() => {
      this.nextWrite = undefined;
      return this.write(JSON.stringify(this.items));
    });
    this.lastWrite = this.nextWrite;
    return this.nextWrite;
  }

  /** For writers that do not know of each other: each edits what the former has left. */
  async change(edit: (items: readonly Item[]) => readonly Item[]): Promise<void> {
    await this.read();
    const items = edit(this.items);
    if (items !== this.items) await this.save(items);
  }

  async clear(): Promise<void> {
    await this.read();
    await this.save([]);
  }

  private async load(): Promise<void> {
    try {
      const stored = await this.readFile();
      if (stored || !this.earlier) return void (this.items = stored ?? []);
      this.items = await this.earlier.read();
      // The earlier place is not asked again: a killed web view may bring back what was removed there.
      if (await this.save(this.items)) await this.earlier.remove();
    } catch (failure) {
      logger.error(`"${this.name}" cannot be read`, failure);
    }
  }

  private async readFile(): Promise<readonly Item[] | undefined> {
    const files = await this.getFiles();
    if (!files) return undefined;
    const parse = async (file: string) => JSON.parse(await readText(files, file)) as readonly Item[];
    const address = `${files.dataFolder}${this.name}.text`;
    return parse(address).catch((failure: { code?: number }) => {
      if (!isMissing(failure)) throw failure;
      // Some phones remove the old file before they move the new one into its place.
      return parse(address + PART).catch(() => undefined);
    });
  }

  private async write(text: string): Promise<boolean> {
    try {
      const files = (await this.getFiles())!;
      const name = `${this.name}.text`;
      const part = files.dataFolder + name + PART;
      await files.write(part, text);
      await files.move(part, files.dataFolder, name);
      return true;
    } catch (failure) {
      logger.error(`"${this.name}" could not be stored`, failure);
      return false;
    }
  }
}
