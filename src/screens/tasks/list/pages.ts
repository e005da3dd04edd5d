import type { PageList } from '~/page-framework/pages/PageList';
import { ProjectRemarksPageClass } from './ProjectRemarksPageClass';
import { SheetTasksPageClass } from './SheetTasksPageClass';

export const pages: PageList = {
  makers: {
    'project-remarks': () => new ProjectRemarksPageClass(),
    'sheet-tasks': () => new SheetTasksPageClass(),
  },
};
