import { makeLogger } from '~/kernel/base/makeLogger';
import type { PhoneEntry } from '~/kernel/bridge/PhoneBridge';
import { FileApi, type FileApiClass } from '~/kernel/device/files/FileApi';
import { fileAnswer } from '~/kernel/device/files/fileAnswer';
import { escapeRegExp } from '~/kernel/text/escapeRegExp';
import type { BufferRecord } from './QueueBuffer';

const FOLDER = 'qu-chunks';
const SNAPSHOTS = 'objects';

const logger = makeLogger('qu-chunks');

/** Finds the name of the queue in those of its files; a list stored as a whole may be split over several. */
const toPattern = (list: string) =>
  new RegExp(`^(?:qu-v2\\.)?(${escapeRegExp(list)}(?:-[\\da-f]{8}-[\\da-f-]{27})?)(?:[.-]\\d+)?\\.(?:json|text)$`);

const pathOf = (queue: string, index: number) => `${FOLDER}/${queue}.${index}.json`;

/** The numbered files that hold the older changes of a list, without a gap from 0. */
export class QueueChunkFilesClass {
  constructor(
    private readonly files: Pick<
      FileApiClass,
      'read' | 'write' | 'remove' | 'isExist' | 'createFolder' | 'getFolderEntries'
    > = FileApi,
  ) {}

  async count(queue: string): Promise<number> {
    let count = 0;
    while (await this.isExist(queue, count)) count++;
    return count;
  }

  /** Returns nothing for a file that cannot be read. */
  async read(queue: string, index: number): Promise<BufferRecord | undefined> {
    const [error, code, text] = await fileAnswer<string>((done) => this.files.read(pathOf(queue, index), done));
    if (error) logger.error(`chunk "${queue}" with index:"${index}", read error`, code);
    else {
      try {
        return JSON.parse(text!) as BufferRecord;
      } catch (failure) {
        logger.error('something wrong with read chunk data', failure);
      }
    }
    return undefined;
  }

  /** Returns false if the file could not be written. */
  async write(queue: string, index: number, record: BufferRecord): Promise<boolean> {
    // A purge removes the folder.
    if (!index) await fileAnswer((done) => this.files.createFolder(FOLDER, done));
    const text = JSON.stringify(record);
    const [error, code] = await fileAnswer((done) => this.files.write(pathOf(queue, index), text, done));
    if (error) logger.error(`chunk "${queue}" with index:"${index}", write error`, code);
    return !error;
  }

  /** Removes the last file first: the files that an interrupted removal leaves can still be counted. */
  async removeAll(queue: string): Promise<void> {
    for (let index = await this.count(queue); index--;) {
      await fileAnswer((done) => this.files.remove(pathOf(queue, index), done));
    }
  }

  /** Removes what is left of a list's earlier and unfinished versions. */
  async removeOthers(list: string, kept: readonly string[]): Promise<void> {
    const pattern = toPattern(list);
    for (const folder of [FOLDER, SNAPSHOTS]) {
      const [, , entries] = await fileAnswer<PhoneEntry[]>((done) => this.files.getFolderEntries(folder, done));
      for (const { name } of entries ?? []) {
        const queue = pattern.exec(name)?.[1];
        if (queue && !kept.includes(queue)) await fileAnswer((done) => this.files.remove(`${folder}/${name}`, done));
      }
    }
  }

  private async isExist(queue: string, index: number): Promise<boolean> {
    const [, , file] = await fileAnswer((done) => this.files.isExist(pathOf(queue, index), done));
    return Boolean(file);
  }
}

export const QueueChunkFiles = new QueueChunkFilesClass();
