import type { PageList } from '~/page-framework/pages/PageList';
import { ProjectPsdPageClass } from './ProjectPsdPageClass';
import { PsdCreatePopupPageClass } from './PsdCreatePopupPageClass';

export const pages: PageList = {
  makers: {
    'project-psd': () => new ProjectPsdPageClass(),
    'psd-create-popup': () => new PsdCreatePopupPageClass(),
  },
};

declare module '~/page-framework/pages/PageClasses' {
  interface PageClasses {
    'psd-create-popup': PsdCreatePopupPageClass;
  }
}
