import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { logFailure } from '~/server/rest/failures/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ApplicationState } from '~/access/ApplicationState';
import { PermissionCollection } from '~/access/PermissionCollection';
import { ObjectType } from '~/vocabulary/ObjectType';
import { type PageId, toPageId } from '~/vocabulary/PageId';
import type { Elements } from '../dom/dom';
import { onTap } from '../dom/onTap';
import { Navigation } from '../pages/Navigation';
import { awaitRights } from './awaitRights';
import { findKnownProject } from './findKnownProject';
import { isTabAllowed } from './isTabAllowed';
import { projectTabs } from './projectTabs';
import type { TreeItem } from './TreeItem';

/** A page that has the strip. */
export interface PageWithTabs {
  tabItems?: Elements;
}

function showAllowed({ tabItems }: PageWithTabs, project: TreeItem | null | undefined): void {
  const path = PathUtils.getEntityPath(project);
  for (const [index, tab] of projectTabs.entries()) {
    tabItems?.eq(index).toggleClass('tq-hide', !isTabAllowed(tab, path));
  }
  showOpenTab(tabItems?.filter('.active')[0]);
}

/** A phone has no room for all tabs, so its strip scrolls sideways. */
function showOpenTab(tab?: HTMLElement): void {
  const strip = tab?.parentElement;
  if (!strip) return;
  const hiddenWidth = tab.getBoundingClientRect().right - strip.getBoundingClientRect().right;
  if (hiddenWidth > 0) strip.scrollLeft += hiddenWidth;
}

/** For when the project or the rights could not be read: the strip is not left empty. */
const showOwnTab = ({ tabItems }: PageWithTabs) => tabItems?.filter('.active').removeClass('tq-hide');

/** The tabs above every page of a project. */
export const TabStrip = {
  initTabAcl(this: PageWithTabs, content: Elements): void {
    this.tabItems = content.find('.tab-item');
    // Without waiting for `updateShowTabs`, so that the page slides in with its tabs.
    const known = findKnownProject();
    if (known) showAllowed(this, known);
  },

  bindTabControl(content: Elements, pageId: PageId, index: number, tab?: { onActionClick?(): void }): void {
    const strip = content.find('.tabs .tab-header');
    strip.find('.tab-item').eq(index).addClass('active').attr('aria-current', 'page');
    onTap(strip, 'tab-item', (cell) => {
      const action = toPageId(cell.attr('data-action'));
      const projectId = ApplicationState.getCurrentProjectId();
      if (action === pageId) tab?.onActionClick?.();
      else if (action) Navigation.switchPage(action, projectId ? { pj: projectId } : {});
    });
  },

  async updateShowTabs(this: PageWithTabs): Promise<void> {
    await awaitRights();
    const id = ApplicationState.currentProjectId;
    try {
      const project = findKnownProject() ?? (await DomainContextProvider.queryByType(ObjectType.PROJECT).getById(id));
      if (id === ApplicationState.currentProjectId) showAllowed(this, project);
      if (!PermissionCollection.isLoaded) showOwnTab(this);
    } catch (failure) {
      logFailure('the project of the tabs could not be read', failure);
      showOwnTab(this);
    }
  },

  getFirstTabAccessed: (item: TreeItem): PageId | undefined =>
    projectTabs.find((tab) => isTabAllowed(tab, PathUtils.getEntityPath(item)))?.pageId,
};
