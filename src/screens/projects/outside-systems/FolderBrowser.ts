import { latestOnly } from '~/kernel/values/latestOnly';
import type { OutsideEntry, OutsideFolder } from './OutsideFolder';

/**
 * The user's way through the folders of an outside system. A step counts only once its entries are there, so that after
 * a failure the title, the entries and the way back still belong together.
 */
export class FolderBrowser {
  entries: readonly OutsideEntry[] = [];
  isLoading = false;
  /** Whether there is nothing to show, because the first folder or a search could not be read. */
  hasFailed = false;
  private path: readonly OutsideFolder[] = [];
  private asked: readonly OutsideFolder[] = [];
  private readonly reads = latestOnly();

  /** `onChange` is called when a read begins and when it ends. */
  constructor(private readonly onChange: () => void) {}

  get folder(): OutsideFolder | undefined {
    return this.path.at(-1);
  }

  /** Begins anew. Nothing of the former way is shown meanwhile. */
  start(top: OutsideFolder): Promise<void> {
    this.close();
    return this.go([top]);
  }

  /** What is still being read is dropped. */
  close(): void {
    this.reads.drop();
    this.path = this.entries = [];
    this.isLoading = this.hasFailed = false;
    this.onChange();
  }

  open(folder: OutsideFolder): Promise<void> {
    return this.go([...this.path, folder]);
  }

  back(): Promise<void> {
    return this.go(this.path.slice(0, -1));
  }

  reload(): Promise<void> {
    return this.go(this.hasFailed ? this.asked : this.path);
  }

  /** A new search replaces the former one, together with all that was opened from it. */
  search(text: string): Promise<void> {
    const from = this.getPathBelowSearch();
    const results = from.at(-1)?.search?.(text);
    return results ? this.go([...from, results]) : Promise.resolve();
  }

  /** Back to the folder in which the search was begun. */
  endSearch(): Promise<void> {
    const from = this.getPathBelowSearch();
    return from.length < this.path.length || this.hasFailed ? this.go(from) : Promise.resolve();
  }

  private getPathBelowSearch(): readonly OutsideFolder[] {
    const first = this.path.findIndex(({ isSearch }) => isSearch);
    return first < 0 ? this.path : this.path.slice(0, first);
  }

  private async go(path: readonly OutsideFolder[]): Promise<void> {
    const folder = path.at(-1);
    if (!folder) return;
    const isNewest = this.reads.next();
    this.asked = path;
    this.isLoading = true;
    this.hasFailed = false;
    this.onChange();
    try {
      const entries = await folder.read();
      if (!isNewest()) return;
      this.path = path;
      this.entries = entries;
    } catch (failure) {
      if (!isNewest()) return;
      // Below the text of a new search, the former entries would look like its results.
      const isNewSearch = folder.isSearch === true && !this.path.includes(folder);
      this.hasFailed = isNewSearch || !this.path.length;
      throw failure;
    } finally {
      if (isNewest()) {
        this.isLoading = false;
        this.onChange();
      }
    }
  }
}
