import { Acl } from '~/access/Acl';
import { AppStore } from '~/offline-store/store/AppStore';
import { PageInstanceStorage } from '../pages/PageInstanceStorage';
import type { ProjectTab } from './projectTabs';

/** Whether the user can open a section of the project with that path. One without a page is closed to all. */
export const isTabAllowed = ({ pageId, access, modes }: ProjectTab, path: string): boolean =>
  Boolean(PageInstanceStorage.getPageById(pageId)) &&
  modes.includes(AppStore.getMode()) &&
  Acl.hasAccessByPath(access, path);
