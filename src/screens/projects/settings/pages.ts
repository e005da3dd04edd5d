import type { PageList } from '~/page-framework/pages/PageList';
import { ProjectSettingsPageClass } from './ProjectSettingsPageClass';

export const pages: PageList = {
  makers: {
    'project-settings': () => new ProjectSettingsPageClass(),
  },
};
