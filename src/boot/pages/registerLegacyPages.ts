import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { PAGE_IDS } from '~/vocabulary/PageId';
import { pageMakers } from './pageMakers';

/** Makes the older pages. The two of the login are there already. */
export function registerLegacyPages(): void {
  for (const id of PAGE_IDS) {
    const page = pageMakers[id]?.();
    if (page) PageInstanceStorage.savePage(page);
  }
}
