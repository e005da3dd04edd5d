/*
 * Maps the page id `favorite` to a function that constructs its page.
 */
import type { PageList } from '~/page-framework/pages/PageList';
import { FavoritePageClass } from './FavoritePageClass';

export const pages: PageList = {
  makers: {
    favorite: () => new FavoritePageClass(),
  },
};
