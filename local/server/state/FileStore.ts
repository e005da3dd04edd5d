import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { Refusal } from '../http/Refusal.ts';

export interface StoredFile {
  content: Uint8Array<ArrayBuffer>;
  type: string;
  /** The name under which it is downloaded; without it, the end of its path. */
  name?: string;
}

/** Uploaded files by their path below "/storage/"; with a folder they outlive the process. */
export class FileStore {
  private readonly files = new Map<string, StoredFile>();

  constructor(private readonly folder?: string) {}

  put(path: string, { content, type, name }: StoredFile): void {
    const place = this.placeOf(path);
    this.files.set(path, { content, type, name });
    if (!place) return;
    mkdirSync(dirname(place), { recursive: true });
    writeFileSync(place, content);
    writeFileSync(`${place}.type`, name ? `${type}\n${name}` : type);
  }

  get(path: string): StoredFile | undefined {
    const known = this.files.get(path);
    const place = this.placeOf(path);
    if (known || !place) return known;
    try {
      const [type, name] = readFileSync(`${place}.type`, 'utf8').split('\n', 2);
      return { content: new Uint8Array(readFileSync(place)), type: type!, name };
    } catch {
      return undefined;
    }
  }

  /** Returns the path on the disk. Paths come from requests, so one that could leave the folder is refused. */
  private placeOf(path: string): string | undefined {
    if (!path.split('/').every((part) => /^[^\\\0]+$/.test(part) && !/^\.+$/.test(part))) throw Refusal.missing();
    return this.folder && join(this.folder, path);
  }
}
