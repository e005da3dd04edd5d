import type { PageList } from '~/page-framework/pages/PageList';
import { LevelCounts, ProjectCounts } from './ProjectCounts';
import { ProjectWorksPageClass } from './ProjectWorksPageClass';

export const pages: PageList = {
  makers: {
    'project-works': () => new ProjectWorksPageClass(),
  },
  services: [ProjectCounts, LevelCounts],
};
