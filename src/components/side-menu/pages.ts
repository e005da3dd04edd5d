import type { PageList } from '~/page-framework/pages/PageList';
import { DashMenuPopupPageClass } from './DashMenuPopupPageClass';

export const pages: PageList = {
  makers: {
    'dash-menu': () => new DashMenuPopupPageClass(),
  },
};
