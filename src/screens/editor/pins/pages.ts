import type { PageList } from '~/page-framework/pages/PageList';
import { TaskCreatePopupPageClass } from './TaskCreatePopupPageClass';

export const pages: PageList = {
  makers: {
    'task-create-popup': () => new TaskCreatePopupPageClass(),
  },
};

declare module '~/page-framework/pages/PageClasses' {
  interface PageClasses {
    'task-create-popup': TaskCreatePopupPageClass;
  }
}
