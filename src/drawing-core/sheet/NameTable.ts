import { getEntries } from './getEntries';
import type { SheetManifest } from './SheetManifest';

/** The names of layers, groups or objects by their numbers, and the other way round. */
export class NameTable {
  readonly indexToName = new Map<string, string>();
  readonly nameToIndex = new Map<string, string>();

  fill(entries: SheetManifest['layers'], key: 'name' | 'id' = 'name'): void {
    this.indexToName.clear();
    this.nameToIndex.clear();
    for (const entry of getEntries(entries)) {
      const [index, name] = [String(entry.index), String(entry[key])];
      this.indexToName.set(index, name);
      this.nameToIndex.set(name, index);
    }
  }
}
