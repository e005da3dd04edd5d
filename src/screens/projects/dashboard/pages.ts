import type { PageList } from '~/page-framework/pages/PageList';
import { DashboardProjectsPageClass } from './DashboardProjectsPageClass';

export const pages: PageList = {
  makers: {
    'dashboard-projects': () => new DashboardProjectsPageClass(),
  },
};
