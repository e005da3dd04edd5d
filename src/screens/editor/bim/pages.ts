import type { PageList } from '~/page-framework/pages/PageList';
import { BimObjectPopupPageClass } from './BimObjectPopupPageClass';

export const pages: PageList = {
  makers: {
    'bim-object': () => new BimObjectPopupPageClass(),
  },
};
