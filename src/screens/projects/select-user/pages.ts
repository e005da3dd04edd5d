import type { PageList } from '~/page-framework/pages/PageList';
import { SelectUserPageClass } from './SelectUserPageClass';

export const pages: PageList = {
  makers: { 'select-user': () => new SelectUserPageClass() },
};

declare module '~/page-framework/pages/PageClasses' {
  interface PageClasses {
    'select-user': SelectUserPageClass;
  }
}
