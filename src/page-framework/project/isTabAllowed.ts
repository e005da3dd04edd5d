import { Acl } from '~/access/Acl';
import { AppStore } from '~/offline-store/store/AppStore';
import { hasPage } from '../pages/hasPage';
import type { ProjectTab } from './projectTabs';

/** Whether the user may open this tab of the project with that path. False if the tab's page is not registered. */
export const isTabAllowed = ({ pageId, access, modes }: ProjectTab, path: string): boolean =>
  hasPage(pageId) && modes.includes(AppStore.getMode()) && Acl.hasAccessByPath(access, path);
