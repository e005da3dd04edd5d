import type { BasePageClass } from './BasePageClass';

export class PageInstanceStorageClass {
  /** While the pages behind the login are on their way, an unknown id may be one of theirs. */
  hasMoreToCome = false;
  private readonly pages = new Map<string, BasePageClass>();

  /** A later page takes the place of the former one with its id. */
  savePage(page: BasePageClass): void {
    this.pages.set(page.getPageId(), page);
  }

  getPageById(id: string): BasePageClass | undefined {
    return this.pages.get(id);
  }

  map(visit: (id: string, page: BasePageClass) => void): void {
    for (const [id, page] of this.pages) visit(id, page);
  }
}

/** The pages of the app. */
export const PageInstanceStorage = new PageInstanceStorageClass();
