import type { PageList } from '~/page-framework/pages/PageList';
import { NewItemNamePopupPageClass } from './NewItemNamePopupPageClass';

export const pages: PageList = {
  makers: {
    'new-item-name-popup': () => new NewItemNamePopupPageClass(),
  },
};

declare module '~/page-framework/pages/PageClasses' {
  interface PageClasses {
    'new-item-name-popup': NewItemNamePopupPageClass;
  }
}
