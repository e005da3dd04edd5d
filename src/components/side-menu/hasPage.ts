import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import type { PageId } from '~/vocabulary/PageId';

/** The menus offer no way to a page that the app doesn't have. */
export const hasPage = (id: PageId): boolean => Boolean(PageInstanceStorage.getPageById(id));
