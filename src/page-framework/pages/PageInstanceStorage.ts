import type { PageId } from '~/vocabulary/PageId';
import type { BasePageClass } from './BasePageClass';
import type { PageOf } from './PageClasses';

export class PageInstanceStorageClass {
  /** True while the pages behind the login are being downloaded: an unknown id may be one of theirs. */
  hasMoreToCome = false;
  private readonly pages = new Map<string, BasePageClass>();

  /** Replaces an earlier page with the same id. */
  savePage(page: BasePageClass): void {
    this.pages.set(page.getPageId(), page);
  }

  /** Returns the page with the type that `PageClasses` gives it, or undefined if it has not been made. */
  getPageById<Id extends PageId>(id: Id): PageOf<Id> | undefined {
    return this.pages.get(id) as PageOf<Id> | undefined;
  }

  /** Like `getPageById`, for a page that the caller cannot work without. Throws if it has not been made. */
  requirePage<Id extends PageId>(id: Id): PageOf<Id> {
    const page = this.getPageById(id);
    if (!page) throw new Error(`not found "${id}" page`);
    return page;
  }

  /** Looks up the first segment of an address, which may be any text. */
  findByAddress(segment: string | undefined): BasePageClass | undefined {
    return this.pages.get(segment ?? '');
  }

  map(visit: (id: PageId, page: BasePageClass) => void): void {
    for (const page of this.pages.values()) visit(page.getPageId(), page);
  }
}

export const PageInstanceStorage = new PageInstanceStorageClass();
