import { makePauses } from '~/kernel/async/makePauses';
import { makeLogger } from '~/kernel/base/makeLogger';
import { FileApi, type FileApiClass } from '~/kernel/device/files/FileApi';
import type { FileCallback } from '~/kernel/device/files/FileBackend';
import { fileAnswer } from '~/kernel/device/files/fileAnswer';
import { StorageFailure } from './StorageFailure';

/** A plain file has no version. The index of a split list holds the number of its chunks, a chunk some of its items. */
interface DataFile {
  v?: number;
  val: unknown;
}

const INDEX = 10;
const CHUNK = 11;
const ITEMS_PER_FILE = 1000;
const DAMAGED = -20;
const NOT_SERIALISABLE = -1;

const logger = makeLogger('big-data');

const chunkPath = (path: string, index: number) => path.replace(/(\.[^.]*)$/, `-${index}$1`);

function serialise(file: DataFile): string {
  try {
    return JSON.stringify(file);
  } catch {
    throw new StorageFailure('the value cannot be serialised', NOT_SERIALISABLE);
  }
}

function damaged(problem: string, detail?: unknown): StorageFailure {
  logger.error(problem, detail);
  return new StorageFailure(problem, DAMAGED);
}

async function run<Result>(operation: (done: FileCallback<Result>) => void): Promise<Result | undefined> {
  const [error, code, result] = await fileAnswer(operation);
  if (error) throw new StorageFailure('the file operation has failed', code);
  return result;
}

/** Stores values as JSON files. A long list is split over several files, so that no file grows too large. */
export class BigDataStorageClass {
  constructor(private readonly files: Pick<FileApiClass, 'read' | 'write' | 'remove'> = FileApi) {}

  /** Rejects with a `StorageFailure`. Nothing is written if a part of the value cannot be serialised. */
  async writeData(path: string, value: unknown, itemsPerFile = ITEMS_PER_FILE): Promise<void> {
    logger.log(`write: path=${path}`);
    if (!Array.isArray(value) || value.length <= itemsPerFile) {
      await this.write(path, serialise({ val: value }));
      return;
    }
    const pause = makePauses();
    const chunks: string[] = [];
    for (let start = 0; start < value.length; start += itemsPerFile) {
      await pause();
      chunks.push(serialise({ v: CHUNK, val: value.slice(start, start + itemsPerFile) }));
    }
    await this.write(path, serialise({ v: INDEX, val: chunks.length }));
    await Promise.all(chunks.map((chunk, index) => this.write(chunkPath(path, index), chunk)));
  }

  /** Rejects with a `StorageFailure`, also when a single chunk of a list is missing or damaged. */
  async readData(path: string): Promise<unknown> {
    logger.log(`.read: key=${path}`);
    const { v, val } = await this.read(path);
    if (v === undefined) return val;
    if (v !== INDEX) throw damaged('not defined version of readed file', v);
    const pause = makePauses();
    const chunks: unknown[] = [];
    for (let index = 0; index < Number(val); index++) {
      await pause();
      chunks.push(await this.readChunk(chunkPath(path, index)));
    }
    return chunks.flat();
  }

  /** Removes the index last: without it nobody would know how many chunks are left. */
  async removeData(path: string): Promise<void> {
    const { v, val } = await this.read(path).catch((): DataFile => ({ val: 0 }));
    for (let index = v === INDEX ? Number(val) : 0; index--;)
      await run((done) => this.files.remove(chunkPath(path, index), done));
    await run((done) => this.files.remove(path, done));
  }

  private async readChunk(path: string): Promise<unknown> {
    const { v, val } = await this.read(path).catch((failure: StorageFailure) => {
      throw damaged('error read chunk', failure.code);
    });
    if (v !== CHUNK) throw damaged('wrong version of chunk:', v);
    return val;
  }

  private async read(path: string): Promise<DataFile> {
    const text = await run<string>((done) => this.files.read(path, done));
    try {
      return JSON.parse(text!) as DataFile;
    } catch {
      throw damaged('a stored file cannot be parsed', path);
    }
  }

  private write(path: string, text: string): Promise<unknown> {
    return run((done) => this.files.write(path, text, done));
  }
}

export const BigDataStorage = new BigDataStorageClass();
