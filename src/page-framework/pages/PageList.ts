import type { PageId } from '~/vocabulary/PageId';
import type { PageOf } from './PageClasses';

/**
 * What a folder's `pages.ts` exports as `pages`. `boot/` finds these files by their name and loads them with the pages
 * behind the login, so whatever they import statically is part of that download.
 */
export interface PageList {
  /** Each maker is called once, in the order of `PAGE_IDS`. */
  makers: { readonly [Id in PageId]?: () => PageOf<Id> };
  /** Installed in this order, after the shared services and before any page is made. */
  services?: readonly { install(): void }[];
}
