import { CommonLogger } from '~/kernel/base/CommonLogger';
import { PathUtils } from '~/kernel/values/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ApplicationState } from '~/access/ApplicationState';
import { ObjectType } from '~/vocabulary/ObjectType';
import { type PageId, toPageId } from '~/vocabulary/PageId';
import type { Elements } from '../dom/dom';
import { onTap } from '../dom/onTap';
import { Navigation } from '../pages/Navigation';
import { awaitRights } from './awaitRights';
import { isTabAllowed } from './isTabAllowed';
import { projectTabs } from './projectTabs';
import type { TreeItem } from './TreeItem';

/** A page that has the strip. */
export interface PageWithTabs {
  tabItems?: Elements;
}

function showAllowed({ tabItems }: PageWithTabs, project: TreeItem | null | undefined): void {
  const path = PathUtils.getEntityPath(project);
  for (const [index, tab] of projectTabs.entries())
    tabItems?.eq(index).toggleClass('tq-hide', !isTabAllowed(tab, path));
}

async function readCurrentProject(id: string | null): Promise<TreeItem | undefined> {
  const known = ApplicationState.currentProject;
  return known?.id === id ? known : DomainContextProvider.queryByType(ObjectType.PROJECT).getById(id);
}

/** The tabs above every page of a project. */
export const TabStrip = {
  initTabAcl(this: PageWithTabs, content: Elements): void {
    this.tabItems = content.find('.tab-item');
    // A page that slides in from another section has its tabs at once.
    if (ApplicationState.currentProject) showAllowed(this, ApplicationState.currentProject);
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
      const project = await readCurrentProject(id);
      if (id === ApplicationState.currentProjectId) showAllowed(this, project);
    } catch (failure) {
      CommonLogger.error('the tabs of the project stay as they are', failure);
    }
  },

  getFirstTabAccessed: (item: TreeItem): PageId | undefined =>
    projectTabs.find((tab) => isTabAllowed(tab, PathUtils.getEntityPath(item)))?.pageId,
};
