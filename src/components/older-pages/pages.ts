import type { PageList } from '~/page-framework/pages/PageList';
import { ProjectNoDataPageClass } from './ProjectNoDataPageClass';

export const pages: PageList = {
  makers: {
    'project-no-data': () => new ProjectNoDataPageClass(),
  },
};
