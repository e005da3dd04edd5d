import type { SelectionImpl } from '~/data/core/SelectionImpl';
import type { Project } from '~/entities/project/Project';

export const WORKS_PAGE_SIZE = 20;

/** Reads the works of one project that pass a filter, which the server knows nothing of. */
export class WorksReader {
  /** How many were read, those among them that the filter has left out. */
  readCount = 0;

  constructor(
    private readonly selection: SelectionImpl<Project>,
    private readonly filter: (works: Project[]) => Project[],
  ) {}

  hasNext(): boolean {
    return this.selection.hasNext();
  }

  /**
   * Goes on until a page of works has passed the filter, or there are no more. A reload takes all that had been read before
   * in its first request. After a failure the next call reads the same again.
   */
  async read(atOnce = 0): Promise<Project[]> {
    const found: Project[] = [];
    let offset = this.readCount;
    // Whole pages: a list that was read to its end is then known to be so again.
    let limit = Math.max(1, Math.ceil(atOnce / WORKS_PAGE_SIZE)) * WORKS_PAGE_SIZE;
    do {
      const page = await this.selection.offset(offset).limit(limit).getItems();
      found.push(...this.filter(page));
      offset += page.length;
      limit = WORKS_PAGE_SIZE;
    } while (found.length < WORKS_PAGE_SIZE && this.hasNext());
    this.readCount = offset;
    return found;
  }
}
