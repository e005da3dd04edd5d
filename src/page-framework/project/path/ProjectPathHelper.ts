import { PathUtils } from '~/kernel/values/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Navigation } from '../../pages/Navigation';
import { Route } from '../../router/Route';
import { isTabAllowed } from '../isTabAllowed';
import { projectTabs } from '../projectTabs';
import { readPlace } from '../readPlace';
import type { TreeItem } from '../TreeItem';

/** Reads and opens the levels of a breadcrumb. */
export const ProjectPathHelper = {
  /** Returns the ancestors from the root down and the item itself, without those that the user may not read. */
  async getProjectItems(id: string | null | undefined, includeFolders = false): Promise<TreeItem[]> {
    const place = await readPlace(id);
    return place ? ProjectPathHelper.getItemsDownTo(place, includeFolders) : [];
  },

  async getItemsDownTo(place: TreeItem, includeFolders = false): Promise<TreeItem[]> {
    const types: ObjectType[] = includeFolders ? [ObjectType.PROJECT, ObjectType.FOLDER] : [ObjectType.PROJECT];
    const ids = PathUtils.parsePathByTypes(place.ancestry);
    const lists = await Promise.all(types.map((type) => DomainContextProvider.queryByType(type).getByIds(ids[type])));
    const ancestors: TreeItem[] = lists.flat();
    ancestors.sort((a, b) => (a.ancestry ?? '').length - (b.ancestry ?? '').length);
    return types.includes(place.type) ? [...ancestors, place] : ancestors;
  },

  /** Opens a project or folder on the current tab or, if the user may not open that one there, on the first allowed tab. */
  switchToProject(item: TreeItem): void {
    const path = PathUtils.getEntityPath(item);
    const open = projectTabs.filter((tab) => !item.ancestry || isTabAllowed(tab, path));
    const tab = open.find(({ pageId }) => pageId === Navigation.getCurrentPage()?.id) ?? open[0] ?? projectTabs[0]!;
    const { project = item.id, folder } = PathUtils.getLastIdsByTypes(path);
    Route.pushState(`/${tab.pageId}/pj=${project}${folder ? `/fd=${folder}` : ''}`);
  },
};
