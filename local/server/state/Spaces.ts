import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { allTopics } from '../allTopics.ts';
import { FileStore } from './FileStore.ts';
import { PhoneLines } from '../PhoneLines.ts';
import { Refusal } from '../http/Refusal.ts';
import { HOSTILE_SPACE, makeHostile } from '../sample/makeHostile.ts';
import { makeSample } from '../sample/makeSample.ts';
import { Space, type SpaceData } from './Space.ts';

const SAVE_DELAY_MS = 300;
/** Spaces that get the large sample: "main" (`npm start`) and "busy-…". Most tests want a few known tasks. */
const BUSY_SPACE = /^(main$|busy-)/;

function makeNew(name: string): SpaceData {
  const data = makeSample(allTopics, BUSY_SPACE.test(name));
  return HOSTILE_SPACE.test(name) ? makeHostile(data) : data;
}

/** The spaces by name, each made from the sample when first asked for. With a folder they outlive the process. */
export class Spaces {
  readonly phoneLines = new PhoneLines();
  private readonly spaces = new Map<string, Space>();
  private readonly unsaved = new Map<string, NodeJS.Timeout>();

  constructor(private readonly folder?: string) {
    if (folder) mkdirSync(folder, { recursive: true });
  }

  get(name: string): Space {
    // The name becomes a file's name.
    if (!/^[a-z\d_-]{1,64}$/.test(name)) throw Refusal.missing();
    let space = this.spaces.get(name);
    if (!space) {
      const files = new FileStore(this.folder && join(this.folder, `${name}-files`));
      const data = this.read(name) ?? makeNew(name);
      this.spaces.set(name, (space = new Space(data, files, () => this.saveSoon(name))));
    }
    return space;
  }

  close(): void {
    for (const name of this.unsaved.keys()) this.save(name);
    for (const { feed } of this.spaces.values()) feed.closeSockets();
  }

  private read(name: string): SpaceData | undefined {
    if (!this.folder) return undefined;
    try {
      return JSON.parse(readFileSync(join(this.folder, `${name}.json`), 'utf8'));
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code === 'ENOENT') return undefined;
      throw error;
    }
  }

  private saveSoon(name: string): void {
    if (!this.folder || this.unsaved.has(name)) return;
    this.unsaved.set(
      name,
      setTimeout(() => this.save(name), SAVE_DELAY_MS),
    );
  }

  private save(name: string): void {
    clearTimeout(this.unsaved.get(name));
    this.unsaved.delete(name);
    const file = join(this.folder!, `${name}.json`);
    try {
      // A crash while writing must not leave half a file in place of the data.
      writeFileSync(`${file}.new`, JSON.stringify(this.spaces.get(name)));
      renameSync(`${file}.new`, file);
    } catch (error) {
      // This runs in a timer, where a throw would end the process.
      console.error(`The space "${name}" could not be saved`, error);
    }
  }
}
