import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { PAGE_IDS } from '~/vocabulary/PageId';
import { pageLists } from './pageLists';

/** Makes the pages behind the login. An id that no folder lists is skipped: the login's two pages exist already. */
export function registerLegacyPages(lists = pageLists, storage = PageInstanceStorage): void {
  for (const id of PAGE_IDS) {
    const found = lists.flatMap(({ makers }) => makers[id] ?? []);
    if (found.length > 1) throw new Error(`two folders list the page "${id}"`);
    const page = found[0]?.();
    if (!page) continue;
    if (page.id !== id) throw new Error(`the maker of "${id}" made the page "${page.id}"`);
    storage.savePage(page);
  }
}
