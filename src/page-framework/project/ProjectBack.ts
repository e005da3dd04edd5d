import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { Acl } from '~/access/Acl';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { PageId } from '~/vocabulary/PageId';
import { PolicyType } from '~/vocabulary/PolicyType';
import { Navigation } from '../pages/Navigation';
import { addressOf } from '../router/addressOf';
import { Route } from '../router/Route';
import { RouteCommander } from '../router/RouteCommander';
import { isTabAllowed } from './isTabAllowed';
import { projectTabs } from './projectTabs';
import type { TreeItem } from './TreeItem';

export interface BackRequest {
  item: TreeItem | null | undefined;
  returnPage: PageId;
  /** An extra check of whether the parent can be opened. */
  hasAccess?: () => boolean | Promise<boolean>;
}

const DASHBOARD = addressOf('dashboard-projects');
/** Lets the running route change or event delivery finish first. */
const LEAVE_AFTER_MS = 10;

function argumentsOf({ type, ancestry, parentId }: TreeItem): string {
  if (type !== ObjectType.FOLDER && type !== ObjectType.PLAN) return `/pj=${parentId}`;
  const { project, folder } = PathUtils.getLastIdsByTypes(ancestry);
  return (project ? `/pj=${project}` : '') + (folder ? `/fd=${folder}` : '');
}

/** The back button of a project's pages: opens the parent, or the dashboard if there is no parent the user may open. */
export const ProjectBack = {
  async getBackPath({ item, returnPage, hasAccess = () => true }: BackRequest): Promise<string> {
    const path = item?.ancestry;
    if (!path || !Acl.hasAccessByPath(PolicyType.project_read, path)) return DASHBOARD;
    if (!item.parentId || item.parentType === ObjectType.ORGANIZATION || !(await hasAccess())) return DASHBOARD;
    const isClosed = projectTabs.some((tab) => tab.pageId === returnPage && !isTabAllowed(tab, path));
    return `/${isClosed ? projectTabs[0]!.pageId : returnPage}${argumentsOf(item)}`;
  },

  async processBackAction(
    returnPage: PageId,
    item: BackRequest['item'],
    hasAccess?: BackRequest['hasAccess'],
  ): Promise<void> {
    if (RouteCommander.getKey('back-page') === 'favorite') return void Navigation.switchPage('favorite');
    const address = Route.location();
    const path = await ProjectBack.getBackPath({ item, returnPage, hasAccess });
    // The user may have gone elsewhere in the meantime.
    if (Route.location() === address) Route.pushState(path);
  },

  /** Changes the address, because that also works while a page is sliding. */
  goToDashboard: (): void => void setTimeout(() => Route.pushState(DASHBOARD), LEAVE_AFTER_MS),
};
