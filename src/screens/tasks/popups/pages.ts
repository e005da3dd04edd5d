import type { PageList } from '~/page-framework/pages/PageList';
import { TaskContractPopupPageClass } from './TaskContractPopupPageClass';
import { TaskJobTypePopupPageClass } from './TaskJobTypePopupPageClass';

export const pages: PageList = {
  makers: {
    'task-job-type-popup': () => new TaskJobTypePopupPageClass(),
    'task-contract-popup': () => new TaskContractPopupPageClass(),
  },
};

declare module '~/page-framework/pages/PageClasses' {
  interface PageClasses {
    'task-job-type-popup': TaskJobTypePopupPageClass;
    'task-contract-popup': TaskContractPopupPageClass;
  }
}
