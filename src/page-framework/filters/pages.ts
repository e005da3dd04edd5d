import type { PageList } from '../pages/PageList';
import { FiltersPageClass } from './FiltersPageClass';

export const pages: PageList = {
  makers: {
    filters: () => new FiltersPageClass(),
  },
};

declare module '../pages/PageClasses' {
  interface PageClasses {
    filters: FiltersPageClass;
  }
}
