import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';

/** The menus offer no way to a page that the app doesn't have. */
export const hasPage = (id: string): boolean => Boolean(PageInstanceStorage.getPageById(id));
