import type { PageList } from '~/page-framework/pages/PageList';
import { PlanSheetsPageClass } from './PlanSheetsPageClass';
import { ProjectPlansPageClass } from './ProjectPlansPageClass';

export const pages: PageList = {
  makers: {
    'project-plans': () => new ProjectPlansPageClass(),
    'plan-sheets': () => new PlanSheetsPageClass(),
  },
};

declare module '~/page-framework/pages/PageClasses' {
  interface PageClasses {
    'plan-sheets': PlanSheetsPageClass;
  }
}
