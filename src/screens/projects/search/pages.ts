import type { PageList } from '~/page-framework/pages/PageList';
import { SearchPopupPageClass } from './SearchPopupPageClass';

export const pages: PageList = {
  makers: {
    search: () => new SearchPopupPageClass(),
  },
};

declare module '~/page-framework/pages/PageClasses' {
  interface PageClasses {
    search: SearchPopupPageClass;
  }
}
