import type { PageId } from '~/vocabulary/PageId';
import { PageInstanceStorage } from './PageInstanceStorage';

/** Whether the page has been made. Menus, tabs and links are not offered for a page that the app lacks. */
export const hasPage = (id: PageId): boolean => Boolean(PageInstanceStorage.getPageById(id));
