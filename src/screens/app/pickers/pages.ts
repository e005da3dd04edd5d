import type { PageList } from '~/page-framework/pages/PageList';
import { SelectDatePageClass } from './SelectDatePageClass';
import { SelectTimePageClass } from './SelectTimePageClass';
import { SelectWeekPageClass } from './SelectWeekPageClass';

export const pages: PageList = {
  makers: {
    'select-date': () => new SelectDatePageClass(),
    'select-time': () => new SelectTimePageClass(),
    'select-week': () => new SelectWeekPageClass(),
  },
};

declare module '~/page-framework/pages/PageClasses' {
  interface PageClasses {
    'select-date': SelectDatePageClass;
    'select-time': SelectTimePageClass;
    'select-week': SelectWeekPageClass;
  }
}
