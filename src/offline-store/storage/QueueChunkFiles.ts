import { makeLogger } from '~/kernel/base/makeLogger';
import { FileApi, type FileApiClass } from '~/kernel/device/files/FileApi';
import { fileAnswer } from '~/kernel/device/files/fileAnswer';
import type { BufferRecord } from './QueueBuffer';

const FOLDER = 'qu-chunks';

const logger = makeLogger('qu-chunks');

const pathOf = (queue: string, index: number) => `${FOLDER}/${queue}.${index}.json`;

/** The numbered files that hold the older changes of a list, without a gap from 0. */
export class QueueChunkFilesClass {
  constructor(
    private readonly files: Pick<FileApiClass, 'read' | 'write' | 'remove' | 'isExist' | 'createFolder'> = FileApi,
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

  private async isExist(queue: string, index: number): Promise<boolean> {
    const [, , file] = await fileAnswer((done) => this.files.isExist(pathOf(queue, index), done));
    return Boolean(file);
  }
}

export const QueueChunkFiles = new QueueChunkFilesClass();
