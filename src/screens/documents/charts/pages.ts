import type { PageList } from '~/page-framework/pages/PageList';
import { ProjectAnalyticsPageClass } from './ProjectAnalyticsPageClass';

export const pages: PageList = {
  makers: { 'project-analytics': () => new ProjectAnalyticsPageClass() },
};
