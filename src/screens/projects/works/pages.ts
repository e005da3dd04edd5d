import type { PageList } from '~/page-framework/pages/PageList';
import { ProjectWorksPageClass } from './ProjectWorksPageClass';

export const pages: PageList = {
  makers: {
    'project-works': () => new ProjectWorksPageClass(),
  },
};
